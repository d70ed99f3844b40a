/// <reference types="vite/client" />

declare const __APP_VERSION__: string

declare module 'virtual:uno.css' {}

declare module 'libheif-js/libheif-wasm/libheif.js' {
  interface HeifImage {
    get_width: () => number
    get_height: () => number
    display: (target: ImageData, done: (drawn: ImageData | null) => void) => void
  }
  const load: (options: { wasmBinary: ArrayBuffer }) => {
    HeifDecoder: new () => { decode: (file: ArrayBuffer) => HeifImage[] }
  }
  export default load
}
