import type { Locator, Page } from 'playwright-core'
import { drawSamplePhoto } from '../services/storage/sample-photo'
import type { Visit } from './journey'
import { chooseCard, ORGANIZATION } from './steps'

const PROJECT = 'Mast strengthening 2026'
const TASK = 'Have the transmitters at Ribblehead turned down for the climb'

/** A requirement for photos, which has two. */
export const photosOf = (page: Page) =>
  page.locator('.RequirementItem:visible', { hasText: 'Reading of the field meter' })

export const tilesOf = (page: Page, status = '') =>
  page.locator('.tile:visible', { hasText: status })

/** Chooses photos in a browser, by the button of the task's row or of the requirement's own page. */
export async function handIn(page: Page, button: Locator, ...names: string[]) {
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), button.click()])
  const photos = names.map(async (name) => ({
    name: `${name}.jpg`,
    mimeType: 'image/jpeg',
    buffer: await drawSamplePhoto(name),
  }))
  await chooser.setFiles(await Promise.all(photos))
}

/** Opens the task that asks for the photos. */
export async function openPhotoTask({ page, open }: Pick<Visit, 'page' | 'open'>) {
  await open('/app/organizations')
  await chooseCard(page, ORGANIZATION)
  await chooseCard(page, PROJECT)
  await open('/app/projects/tasks')
  await page.locator('.TaskItem:visible', { hasText: TASK }).click()
}
