import loadDecoder from 'libheif-js/libheif-wasm/libheif.js'
import decoderUrl from 'libheif-js/libheif-wasm/libheif.wasm?url'

/** Runs beside the app, which would stand still for seconds. */
async function decode(photo: Blob) {
  const wasmBinary = await (await fetch(decoderUrl)).arrayBuffer()
  const { HeifDecoder } = loadDecoder({ wasmBinary })
  const [image] = new HeifDecoder().decode(await photo.arrayBuffer())
  const drawn = new ImageData(image!.get_width(), image!.get_height())
  await new Promise<void>((resolve, reject) => image!.display(drawn, (done) => (done ? resolve() : reject())))
  return createImageBitmap(drawn)
}

onmessage = async ({ data }: MessageEvent<Blob>) => {
  try {
    const bitmap = await decode(data)
    postMessage(bitmap, { transfer: [bitmap] })
  } catch (error) {
    // An error that nobody catches reaches the app.
    reportError(error)
  }
}
