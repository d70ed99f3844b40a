export { parentRegion, regionPath, regionTree } from './regions'
