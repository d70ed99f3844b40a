/*
 * Opens one page above another and compares the fills of their watermarks. Two different values
 * show that neither page draws with the other's pattern, as a shared one would leave a single
 * entry in the set.
 */
import { screen } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { openApp } from '@test/app'
import { openPage } from '@/kit/pages'

test('a page above another one has a watermark of its own', async () => {
  openApp('/grassrootsGovernance/gridManagement/gridQuery/gridQuerySearch')
  openPage('/grassrootsGovernance/gridManagement/grid/index')
  await screen.findAllByRole('article')
  const marks = [...document.querySelectorAll('pattern + rect')].map((rect) => rect.getAttribute('fill'))
  expect(new Set(marks).size).toBe(2)
})
