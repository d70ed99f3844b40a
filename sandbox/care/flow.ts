/*
 * Gathers the entry and adjustment flows into one default list.
 */
import { entryFlow } from './entries'
import { turnFlow } from './turns'

export default [entryFlow, turnFlow]
