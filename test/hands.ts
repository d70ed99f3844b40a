import { fireEvent, screen, within } from '@testing-library/vue'

/** Taps a button once it is there. */
export const tap = async (name: string | RegExp) =>
  fireEvent.click(await screen.findByRole('button', { name }))

/** Writes into the field with that hint. */
export const write = async (hint: string, text: string) =>
  fireEvent.update(await screen.findByPlaceholderText(hint), text)

/** Opens the choice behind the field with that hint and takes the first option. */
export async function chooseFirst(hint: string, field = 0) {
  await fireEvent.click((await screen.findAllByPlaceholderText(hint))[field]!)
  const options = within(await screen.findByRole('dialog'))
  await fireEvent.click(options.getAllByRole('button')[0]!)
}

/** Searches a place on a form's map, which offers none by itself before the phone has its position. */
export async function findOnMap(name: string) {
  await tap('在地图上选择')
  await write('搜索附近的地点', name)
  const [nearest] = await screen.findAllByText(name)
  await fireEvent.click(nearest!)
}
