import type angular from 'angular'
import { injectable } from '~/platform/services'

export interface DownloadService {
  /** Hands the user what stands at an address. */
  promptDownload(url?: string | null, name?: string | null): angular.IPromise<null>
  downloadBlob(blob: Blob, filename: string): void
  downloadAsTextFile(text: string, filename: string): void
}

declare module '~/platform/services' {
  interface Services {
    $download: DownloadService
  }
}

/** Long enough for the browser to take a file over. */
const ADDRESS_LIFE = 60_000

function makeLink() {
  const link = document.createElement('a')
  link.target = '_self'
  link.tabIndex = -1
  // Otherwise the kit's taps would swallow its click.
  link.dataset.tapDisabled = 'true'
  link.style.cssText = 'width: 0; height: 0'
  document.body.append(link)
  return link
}

/** Gives the user files by the browser's own downloads. */
export const buildDownloadService = injectable(['$q'], ($q): DownloadService => {
  const link = makeLink()
  const service: DownloadService = {
    promptDownload(url, name) {
      console.log(`promptWebDownload(${url}, ${name})`)
      link.download = name ?? ''
      link.href = url ?? ''
      if (url) link.click()
      return $q.resolve(null)
    },
    downloadBlob(blob, filename) {
      const address = URL.createObjectURL(blob)
      service.promptDownload(address, filename)
      setTimeout(() => URL.revokeObjectURL(address), ADDRESS_LIFE)
    },
    downloadAsTextFile: (text, filename) =>
      service.downloadBlob(new Blob([text], { type: 'text/plain' }), filename),
  }
  return service
})
