import { h, type FunctionalComponent } from 'vue'

const colours = ['#0050B3', '#12A3C7', '#18B566', '#F1A532', '#E45656', '#398ADE']
const colourOf = (name: string) =>
  colours[[...name].reduce((sum, character) => sum + character.codePointAt(0)!, 0) % colours.length]

/** The first character of a name in a circle, whose colour stays the name's own. */
export const NameBadge: FunctionalComponent<{ name: string }> = ({ name }) =>
  h(
    'span',
    {
      class:
        'h-40px w-40px inline-flex flex-none items-center justify-center rounded-full text-17px text-white',
      style: { background: colourOf(name) },
      'aria-hidden': 'true',
    },
    [...name][0],
  )
NameBadge.props = ['name']
