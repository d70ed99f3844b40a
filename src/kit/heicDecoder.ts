import loadDecoder from 'libheif-js/libheif-wasm/libheif.js'
import decoderUrl from 'libheif-js/libheif-wasm/libheif.wasm?url'

/** Runs beside the app, which would stand still for seconds. */
async function decode(photo: Blob) {
  const wasmBinary = await (await fetch(decoderUrl)).arrayBuffer()
  const { HeifDecoder } = loadDecoder({ wasmBinary })
  const [image] = new HeifDecoder().decode(await photo.arrayBuffer())
  const drawn = new ImageData(image!.get_width(), image!.get_height())
  await new Promise<void>((resolve, reject) => image!.display(drawn, (done) => (done ? resolve() : reject())))
  return drawn
}

onmessage = async ({ data }: MessageEvent<Blob>) => {
  try {
    // No bitmap: some iPhones empty it as this thread ends.
    const drawn = await decode(data)
    postMessage(drawn, { transfer: [drawn.data.buffer] })
  } catch (error) {
    // An error that nobody catches reaches the app.
    reportError(error)
  }
}
