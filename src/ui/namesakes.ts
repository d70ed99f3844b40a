/** Who in a list shares his name with others. */
export function namesakes(names: string[]) {
  const seen = new Set<string>()
  return new Set(names.filter((name) => seen.has(name) || !seen.add(name)))
}

/** What stands beside each name in a list: the unit, and for namesakes within one the telephone number too. */
export function notesOf<Person extends { name: string; mobile: string }>(
  people: Person[],
  unitOf: (person: Person) => string | undefined,
) {
  const placed = people.map((person) => `${person.name} ${unitOf(person)}`)
  const shared = namesakes(placed)
  return people.map((person, index) =>
    [shared.has(placed[index]!) && person.mobile, unitOf(person)].filter(Boolean).join(' '),
  )
}
