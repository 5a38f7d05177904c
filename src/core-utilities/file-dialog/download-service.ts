import type angular from 'angular'
import { isPhoneBuild } from '~/core-utilities/build-target'
import { toFileName } from '~/core-utilities/file-names'
import { injectable } from '~/platform/services'
import {
  askForName,
  isFileAddress,
  isLocalAddress,
  isOwnAddress,
  withoutQuery,
} from './file-address'

export interface DownloadOptions {
  /** Opens the file as soon as it is on the phone. */
  autoOpen?: boolean
}

export interface DownloadService {
  /** Hands the user what stands at an address. */
  promptDownload(
    url?: string | null,
    name?: string | null,
    options?: DownloadOptions,
  ): angular.IPromise<unknown>
  downloadBlob(blob: Blob, filename: string): void
  downloadAsTextFile(text: string, filename: string): void
}

declare module '~/platform/services' {
  interface Services {
    $download: DownloadService
    /** The same on a phone. */
    phoneDownloadService: DownloadService
  }
}

/** Long enough for the browser to take a file over. */
const ADDRESS_LIFE = 60_000

/** No browser shows it, its server names it, and it may be too large to hold in memory. */
const ZIP = /^application\/zip/

function makeLink() {
  const link = document.createElement('a')
  link.target = '_self'
  link.tabIndex = -1
  link.ariaHidden = 'true'
  // Otherwise the kit's taps would swallow its click.
  link.dataset.tapDisabled = 'true'
  link.style.cssText = 'width: 0; height: 0'
  document.body.append(link)
  return link
}

/** Gives the user files by the browser's own downloads. */
function buildBrowserDownloads($q: angular.IQService): DownloadService {
  const link = makeLink()
  const click = (url: string, name?: string | null) => {
    link.download = name ? toFileName(name) : ''
    link.href = url
    link.click()
  }
  const clickBlob = (blob: Blob, name?: string | null) => {
    const address = URL.createObjectURL(blob)
    click(address, name)
    setTimeout(() => URL.revokeObjectURL(address), ADDRESS_LIFE)
  }

  /**
   * A link to another site would take the app's own place, whatever name it has. So the file is fetched
   * first and, where its server forbids that, shown beside the app.
   */
  async function fetchAndClick(url: string, name?: string | null) {
    const controller = new AbortController()
    const answer = await fetch(url, { signal: controller.signal }).catch((error) => {
      console.warn(`${withoutQuery(url)} could not be fetched`, error)
      window.open(url, '_blank', 'noopener')
    })
    if (!answer) return
    if (!answer.ok) throw new Error(`The file's server answers ${answer.status}.`)
    if (ZIP.test(answer.headers.get('content-type') ?? '')) {
      controller.abort()
      click(url, name)
    } else clickBlob(await answer.blob(), name)
  }

  /** Another tap before a file has come asks for the same one. */
  const underWay = new Map<string, Promise<void>>()
  function fetchOnce(url: string, name?: string | null) {
    const fetching =
      underWay.get(url) ?? fetchAndClick(url, name).finally(() => underWay.delete(url))
    underWay.set(url, fetching)
    return fetching
  }

  const service: DownloadService = {
    promptDownload(url, name) {
      console.log(`promptWebDownload(${url && withoutQuery(url)}, ${name})`)
      if (!url) return $q.resolve(null)
      if (!isFileAddress(url)) return $q.reject(new Error('This address leads to no file.'))
      if (!isLocalAddress(url) && !isOwnAddress(url))
        return $q.resolve(fetchOnce(url, name).then(() => null))
      click(isLocalAddress(url) ? url : askForName(url, name), name)
      return $q.resolve(null)
    },
    downloadBlob: clickBlob,
    downloadAsTextFile: (text, filename) =>
      clickBlob(new Blob([text], { type: 'text/plain' }), filename),
  }
  return service
}

export const buildDownloadService = injectable(['$q', '$injector'], ($q, $injector) =>
  isPhoneBuild()
    ? $injector.get<DownloadService>('phoneDownloadService')
    : buildBrowserDownloads($q),
)
