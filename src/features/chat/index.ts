export { formatInputHtml, html2Text, type AtUser } from './inputText'
