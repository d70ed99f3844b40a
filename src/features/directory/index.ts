export { regionPath, regionTree } from './regions'
