/** The splash screen covers the app from its start until the first page is there, or can't be loaded. */
export const closeSplash = () => document.querySelector('.splash')?.remove()
