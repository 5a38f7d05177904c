/*
 * Settings come from the environment, the server starts with them, and mail it would send goes to
 * the console. A failed start ends the process with code 1. Once the server runs, the sample data
 * are renewed through its surroundings, and the sign-ins and an open invitation, if there is one,
 * are printed.
 */
import { join } from 'node:path'
import { findOpenCode } from './features/invitations'
import { renewSamples } from './renew-samples'
import { SAMPLE_INVITEE, SAMPLE_PASSWORD, SAMPLE_SIGN_INS } from './sample-data'
import { type ServerOptions, startServer } from './server'

const MONTH = 30 * 24 * 3600

/** Runs the app with its services until it is stopped, as the environment says. */
export async function runServices(makePages: ServerOptions['makePages']) {
  const { PORT, HOST, DATA_DIR, TOKEN_LIFETIME, TEST_CONTROLS } = process.env
  // PORT that is unset, no number or 0 gives 8100, so the system cannot be asked for a free port
  // here.
  const port = Number(PORT) || 8100
  const dataFolder = DATA_DIR || join(import.meta.dirname, '../.data')
  const server = await startServer({
    port,
    host: HOST,
    dataFolder,
    tokenLifetime: Number(TOKEN_LIFETIME) || MONTH,
    isTest: Boolean(TEST_CONTROLS),
    makePages,
    // No mail leaves this machine: whoever runs the server is shown it.
    onMail: (to, text) =>
      console.log(`Mail to ${to}: ${text.replace(' /#', ` http://localhost:${port}/#`)}`),
  }).catch((error: NodeJS.ErrnoException) => {
    const isTaken = error.code === 'EADDRINUSE'
    console.error(isTaken ? `Port ${port} is taken: set PORT to another one.` : error.message)
    process.exit(1)
  })

  const { store } = server.surroundings
  // Mail that comes of making samples is dropped, or it would be printed through onMail.
  const hasOlderSamples = await renewSamples({ ...server.surroundings, sendMail: () => {} })
  // With "once", a second signal of the same kind finds this handler gone while the server is
  // still stopping.
  for (const signal of ['SIGINT', 'SIGTERM'] as const)
    process.once(signal, () => server.stop().then(() => process.exit(0)))
  console.log(
    `\n  Orlin Projects: ${server.url}\n\n  Sign in with the password "${SAMPLE_PASSWORD}" as`,
  )
  for (const { email, role } of SAMPLE_SIGN_INS) console.log(`    ${email.padEnd(30)} ${role}`)
  const code = findOpenCode(store, SAMPLE_INVITEE.inviteeEmail)
  if (code)
    console.log(`\n  Or be invited, and sign up:\n    ${server.url}/#/invitation-login/${code}`)
  if (hasOlderSamples)
    console.log(
      `\n  ${dataFolder} holds entries of your own, so new sample data were left out.\n  To see them, start with another folder: DATA_DIR=…`,
    )
  console.log()
}
