const EARTH_RADIUS = 6378.137

/** Kilometres between two points given in degrees, with two decimals. */
export function distance(latitude1: number, longitude1: number, latitude2: number, longitude2: number) {
  const radians = (degrees: number) => (degrees * Math.PI) / 180
  const half = (one: number, other: number) => Math.sin(radians(one - other) / 2) ** 2
  const chord =
    half(latitude1, latitude2) +
    Math.cos(radians(latitude1)) * Math.cos(radians(latitude2)) * half(longitude1, longitude2)
  const kilometres = 2 * EARTH_RADIUS * Math.asin(Math.sqrt(chord))
  return (Math.round(kilometres * 10_000) / 10_000).toFixed(2)
}

/** Splits an address into province, city, and county or district; a part that it lacks is empty. */
export function getArea(address: string) {
  let rest = address
  /** Takes the text up to the end of the mark off the address. */
  function through(mark: string, at: number) {
    const part = at < 0 ? '' : rest.slice(0, at + mark.length)
    rest = rest.slice(part.length)
    return part
  }
  const Province = through('省', rest.indexOf('省')) || through('自治区', rest.indexOf('自治区'))
  const City = through('市', rest.indexOf('市'))
  const Country = through('区', rest.lastIndexOf('区')) || through('县', rest.indexOf('县'))
  return { Province, City, Country }
}
