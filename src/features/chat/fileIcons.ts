const icons = [
  [/\.docx?$/i, 'i-ph-file-doc-fill text-info'],
  [/\.xlsx?$/i, 'i-ph-file-xls-fill text-good'],
  [/\.pptx?$/i, 'i-ph-file-ppt-fill text-warn'],
  [/\.pdf$/i, 'i-ph-file-pdf-fill text-bad'],
  [/\.zip$/i, 'i-ph-file-zip-fill text-brand'],
  [/./, 'i-ph-file-fill text-faint'],
] as const

/** How a document looks in a chat, by its name. */
export const iconOf = (fileName: string) => icons.find(([names]) => names.test(fileName))?.[1]
