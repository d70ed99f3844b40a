/**
 * On paper a card stays whole, but for one that is longer than a sheet: it would only leave the sheet before it empty, often
 * with no more than the title of the page.
 */
const SHEET = 1000

addEventListener('beforeprint', () => {
  for (const card of document.querySelectorAll<HTMLElement>('.card'))
    card.style.breakInside = card.offsetHeight > SHEET ? 'auto' : ''
})
