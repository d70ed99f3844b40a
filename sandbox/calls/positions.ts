import type { LocationRecord } from '@/features/calls/records'
import { defineRecords } from '../machinery/world'

/** The last position of everybody who has been on duty, by user. */
export const positions = defineRecords('positions', () => new Map<string, LocationRecord>())
