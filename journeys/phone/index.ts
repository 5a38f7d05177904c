import { existsSync } from 'node:fs'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { build, type Rolldown } from 'vite'
import { expectSeen } from '../journey'
import { PHONE } from '../steps'

/** In px: where an iPhone writes its clock over the page. */
export const CLOCK_HEIGHT = 47

const AGENTS = {
  ANDROID:
    'Mozilla/5.0 (Linux; Android 14; Pixel 8) AppleWebKit/537.36 (KHTML, like Gecko) Version/4.0 Chrome/126.0.0.0 Mobile Safari/537.36',
  IOS: 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Mobile/15E148',
}

/** What the browser and the app say of it. */
export const LOST_NETWORK = [/ERR_INTERNET_DISCONNECTED/]

/** What a phone puts into the page before the app. */
async function bundlePlugins() {
  const output = (await build({
    configFile: false,
    logLevel: 'error',
    build: {
      write: false,
      lib: { entry: join(import.meta.dirname, 'plugins.ts'), formats: ['iife'], name: 'phone' },
    },
  })) as Rolldown.RolldownOutput[]
  return output[0]?.output[0].code ?? ''
}

/** How pages of the two kinds of phones see the phone's files. */
const PHONE_FILE = /^\/(__cdvfile_root__|_app_file_)(?=\/)/

const readPhoneFile = async (page: Page, address: string) =>
  Buffer.from(
    await page.evaluate(async (key) => {
      const { phoneFiles } = globalThis as unknown as { phoneFiles: Map<string, File> }
      return [...new Uint8Array((await phoneFiles.get(key)?.arrayBuffer()) ?? [])]
    }, address),
  )

/** The phone app's own files are there without a network. */
async function serveApp(page: Page, address: string, folder: string) {
  const context = page.context()
  const plugins = await bundlePlugins()
  // A page that came from no network may not talk to this machine otherwise.
  await context.grantPermissions(['local-network-access'])
  await context.route(
    (url) => url.origin === new URL(address).origin,
    (route) => {
      const { pathname } = new URL(route.request().url())
      if (PHONE_FILE.test(pathname))
        return readPhoneFile(page, decodeURI(pathname).replace(PHONE_FILE, 'file://')).then(
          (body) => route.fulfill({ body }),
          // The page has gone meanwhile.
          () => route.abort(),
        )
      if (pathname === '/cordova.js')
        return route.fulfill({ body: plugins, contentType: 'text/javascript' })
      const path = join(folder, pathname === '/' ? 'index.html' : pathname)
      return existsSync(path) ? route.fulfill({ path }) : route.fallback()
    },
  )
}

/** An iPhone's web view tells its pages what lies over them. */
const putClockOver = (page: Page) =>
  page.addInitScript((height) => {
    document.addEventListener('DOMContentLoaded', () =>
      document.documentElement.style.setProperty('--ion-safe-area-top', `${height}px`),
    )
  }, CLOCK_HEIGHT)

/** Makes a browser's page the phone app, with a phone around it that keeps its files. */
export async function becomePhone(
  page: Page,
  address: string,
  target: 'ANDROID' | 'IOS' = 'ANDROID',
) {
  const folder = `dist/${target.toLowerCase()}`
  expectSeen(existsSync(folder), `the phone app, built with ORLIN_BUILD_TARGET=${target}`)
  await serveApp(page, address, folder)
  const controls = await page.context().newCDPSession(page)
  await controls.send('Emulation.setUserAgentOverride', { userAgent: AGENTS[target] })
  if (target === 'IOS') await putClockOver(page)
  await page.setViewportSize(PHONE)
  return {
    setOnline: async (isOnline: boolean) => {
      await page.context().setOffline(!isOnline)
      await page.evaluate(
        (type) => Object.assign(navigator, { connection: { type } }),
        isOnline ? 'wifi' : 'none',
      )
    },
  }
}
