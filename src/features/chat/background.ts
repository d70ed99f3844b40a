import { onBeforeUnmount, ref } from 'vue'
import { localFiles } from '@/kit/localFiles'
import { storage } from '@/kit/storage'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** The pictures behind conversations, by conversation: paths of the phone's own files. */
    IMBgMap: Record<string, string>
  }
}

/** The picture that the user has chosen for a conversation, as an address. */
export function useBackground(conversationID: string) {
  const address = ref('')
  const path = storage.get('IMBgMap')?.[conversationID]
  if (path)
    localFiles.find(path).then((file) => file && (address.value = URL.createObjectURL(file)), console.warn)
  onBeforeUnmount(() => URL.revokeObjectURL(address.value))
  return address
}

/** Keeps a picture on the phone and puts it behind a conversation; without one the chat looks as it did at first. */
export async function setBackground(conversationID: string, picture?: File) {
  const path = picture ? `background/${conversationID}` : ''
  if (picture) await localFiles.keep(path, picture.name, picture)
  storage.set('IMBgMap', { ...storage.get('IMBgMap'), [conversationID]: path })
}
