import { spawn } from 'node:child_process'
import { existsSync } from 'node:fs'
import { rm } from 'node:fs/promises'
import { delimiter, join } from 'node:path'
import { chromium } from 'playwright-core'

const NAMES = ['chromium', 'chromium-browser', 'google-chrome']

/** `CHROMIUM` names the program, when it is not on the path. */
export function findBrowser() {
  const folders = (process.env.PATH ?? '').split(delimiter)
  const programs = folders.flatMap((folder) => NAMES.map((name) => join(folder, name)))
  return process.env.CHROMIUM || programs.find(existsSync)
}

export const launchBrowser = (args: string[] = []) =>
  chromium.launch({ executablePath: findBrowser(), args })

const OPTIONS = [
  '--headless=new',
  '--remote-debugging-port=0',
  '--no-first-run',
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-sync',
  // After a crash it would ask whether to open its pages again.
  '--hide-crash-restore-bubble',
  '--window-size=390,844',
]

/** A browser program of one's own, with the profile in a folder and the address of its controls. */
export async function spawnBrowser(profile: string) {
  const sandbox = process.getuid?.() === 0 ? ['--no-sandbox'] : []
  const program = spawn(findBrowser() ?? 'chromium', [
    ...OPTIONS,
    ...sandbox,
    `--user-data-dir=${profile}`,
    // Its own first page asks the internet, and nobody can connect meanwhile.
    'about:blank',
  ])
  const ended = new Promise((resolve) => program.once('exit', resolve))
  const address = await new Promise<string>((resolve, reject) => {
    let output = ''
    program.stderr.on('data', (text) => {
      output += text
      const found = /listening on (ws:\S+)/.exec(output)?.[1]
      if (found) resolve(found)
    })
    program.once('error', reject).once('exit', () => reject(new Error(output)))
  })
  return { program, ended, address }
}

/** The browser's helpers may still write there for a moment after it has ended. */
export const removeProfile = (profile: string) =>
  rm(profile, { recursive: true, force: true, maxRetries: 10 })
