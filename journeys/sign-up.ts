import type { Page } from 'playwright-core'

const PASSWORD = 'up-the-mast'

/** Where the letter of an invitation leads. */
export const routeIn = (letter = '') => letter.split('#')[1] as string

/** Makes an account on the page that an invitation has opened, up to the question whether to join. */
export async function signUp(
  page: Page,
  member: { email: string; firstName: string; lastName: string },
) {
  await page.getByText('Create an Account').click()
  const entries = { ...member, password: PASSWORD, passwordConfirm: PASSWORD }
  for (const [name, value] of Object.entries(entries))
    await page.locator(`input[name=${name}]`).fill(value)
  await page.getByRole('checkbox').check()
  await page.locator('.AuthForm__okay').click()
  const accept = page.getByRole('button', { name: 'Accept' })
  await accept.waitFor()
  return accept
}
