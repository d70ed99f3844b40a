/**
 * Whoever writes by hand or speaks leaves his last word unfinished, and the next tap ends it: a message at its field may go
 * then, or the page turn back to the caret, and the finger lifts over something else. What it was put on is tapped all the
 * same.
 */
let touched: EventTarget | null = null
let endsWord = false
document.addEventListener('mousedown', ({ target }) => ([touched, endsWord] = [target, false]), true)
document.addEventListener('compositionend', () => (endsWord = true), true)
document.addEventListener(
  'click',
  (event) => {
    // What a key or the app itself clicks, such as a chooser, has no detail.
    const isElsewhere = endsWord && event.detail > 0 && event.target !== touched
    endsWord = false
    if (!isElsewhere || !(touched instanceof Node && touched.isConnected)) return
    event.stopPropagation()
    touched.dispatchEvent(new MouseEvent('click', event))
  },
  true,
)
