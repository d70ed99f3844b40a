import { h, type FunctionalComponent } from 'vue'

const colours = ['#0050B3', '#12A3C7', '#18B566', '#F1A532', '#E45656', '#398ADE']
const colourOf = (characters: string[]) =>
  colours[characters.reduce((sum, character) => sum + character.codePointAt(0)!, 0) % colours.length]

/** The first character of a name in a circle, whose colour stays the name's own. */
export const NameBadge: FunctionalComponent<{ name: string | null }> = ({ name }) => {
  const characters = [...(name ?? '')]
  return h(
    'span',
    {
      class:
        'h-40px w-40px inline-flex flex-none items-center justify-center rounded-full text-17px text-white',
      style: { background: colourOf(characters) },
      'aria-hidden': 'true',
    },
    characters[0],
  )
}
NameBadge.props = ['name']
