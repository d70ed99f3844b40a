import { fireEvent, screen } from '@testing-library/vue'

/** Taps a button once it is there. */
export const tap = async (name: string | RegExp) =>
  fireEvent.click(await screen.findByRole('button', { name }))

/** Writes into the field with that hint. */
export const write = async (hint: string, text: string) =>
  fireEvent.update(await screen.findByPlaceholderText(hint), text)
