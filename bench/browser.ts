import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { chromium } from 'playwright-core'

const NAMES = ['chromium', 'chromium-browser', 'google-chrome']

/** `CHROMIUM` names the program, when it is not on the path. */
export function findBrowser() {
  const folders = (process.env.PATH ?? '').split(delimiter)
  const programs = folders.flatMap((folder) => NAMES.map((name) => join(folder, name)))
  return process.env.CHROMIUM || programs.find(existsSync)
}

export const launchBrowser = () => chromium.launch({ executablePath: findBrowser() })
