export { countDocuments } from './waiting'
