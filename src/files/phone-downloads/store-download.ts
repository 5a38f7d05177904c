import { lastValueFrom } from 'rxjs'
import { isLocalAddress } from '~/core-utilities/file-dialog/file-address'
import {
  answerOf,
  type PhoneFile,
  type PhoneFolder,
  phoneBridge,
  writeFile,
} from '~/platform/phone-bridge'
import { openDownloadFolder } from './download-folder'
import { getNumberedFilename, releaseName } from './numbered-name'

/** What the page made itself is not to be had by the phone's services. */
async function store(url: string, folder: PhoneFolder, name: string) {
  const content = await (await fetch(url)).blob()
  const file = await answerOf<PhoneFile>((...answer) =>
    folder.getFile(name, { create: true }, ...answer),
  )
  await writeFile(file, content)
}

async function transfer(url: string, fileURL: string) {
  if (!phoneBridge.fileTransfer) throw new Error('The phone transfers no files')
  await lastValueFrom(phoneBridge.fileTransfer.fetch(url, fileURL))
}

/** Puts what stands at an address into the folder of downloads, and gives its place there. */
export async function storeDownload(
  url: string,
  root: string,
  filename: string,
  onNamed: (name: string, fileURL: string) => void,
) {
  const folder = await openDownloadFolder(root)
  const { updatedFilename, fileURL } = await getNumberedFilename(folder, filename)
  onNamed(updatedFilename, fileURL)
  try {
    if (isLocalAddress(url)) await store(url, folder, updatedFilename)
    else await transfer(url, fileURL)
  } finally {
    releaseName(fileURL)
  }
  return fileURL
}
