import { defineConfig, presetWind3 } from 'unocss'
import { presetIconFont } from './scripts/icons.ts'
import { scaleText } from './scripts/textSizes.ts'

/** Colours and shapes of the house. Colour means something: brand acts, good/warn/bad/info tell a state. */
export default defineConfig({
  presets: [presetWind3({ preflight: 'on-demand' }), presetIconFont()],
  postprocess: scaleText,
  theme: {
    colors: {
      brand: '#0050B3',
      river: '#12A3C7',
      ink: '#1B2733',
      mist: '#5F6C7B',
      faint: '#9AA5B1',
      paper: '#F3F6FA',
      card: '#FFFFFF',
      line: '#E9EDF3',
      good: '#18B566',
      warn: '#F1A532',
      bad: '#E45656',
      info: '#398ADE',
      // Text of that meaning, dark enough to be read outdoors.
      'good-ink': '#0F7D45',
      'warn-ink': '#9A6109',
      'bad-ink': '#C43131',
      'info-ink': '#1F68B8',
    },
  },
  shortcuts: {
    card: 'block mx-12px mt-12px p-14px rounded-14px bg-card shadow-[0_1px_2px_rgba(16,42,84,.04)]',
    'card-title': 'text-17px font-600 text-ink',
    'side-note': 'text-13px text-mist',
    /** The large icon over the words of an empty page. */
    'blank-mark': 'mb-10px block! mx-auto text-48px text-faint',
  },
  // Tables of tiles and menus name their icons in .ts files.
  content: { pipeline: { include: [/\.(vue|ts)($|\?)/] } },
})
