/** Rows by the time that their list shows, the newest first. */
export const newest = <Row>(rows: Row[], time: (row: Row) => string) =>
  [...rows].sort((one, other) => time(other).localeCompare(time(one)))
