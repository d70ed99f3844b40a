/** Somebody's signature as his phone stored it: held sideways, so that the name runs down. */
export const drawSignature = (
  id: string,
) => `<svg xmlns="http://www.w3.org/2000/svg" width="300" height="780">
<text transform="translate(150 390) rotate(90) skewX(-12)" text-anchor="middle" dominant-baseline="central"
 font-size="190" font-family="STXingkai, 'Xingkai SC', STKaiti, KaiTi, 'Noto Serif CJK SC', cursive" fill="#1A1A1A">${id.replace(/^signature-/, '').replace(/[<&]/g, '')}</text>
</svg>`
