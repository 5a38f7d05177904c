import { appendToName } from '~/core-utilities/file-names'
import { answerOf, type PhoneFile, type PhoneFolder } from '~/platform/phone-bridge'

/** Addresses that are given away, though nothing lies there yet. */
const reserved = new Set<string>()

const isTaken = (folder: PhoneFolder, name: string) =>
  answerOf<PhoneFile>((...answer) => folder.getFile(name, { create: false }, ...answer)).then(
    () => true,
    () => false,
  )

/** The first free name: "plan.pdf", "plan (1).pdf", … Nobody else gets it until it is released. */
export async function getNumberedFilename(
  folder: PhoneFolder,
  filename: string,
  number = 0,
): Promise<{ updatedFilename: string; fileURL: string }> {
  const updatedFilename = number ? appendToName(filename, ` (${number})`) : filename
  const fileURL = folder.nativeURL + encodeURIComponent(updatedFilename)
  if ((await isTaken(folder, updatedFilename)) || reserved.has(fileURL))
    return getNumberedFilename(folder, filename, number + 1)
  reserved.add(fileURL)
  return { updatedFilename, fileURL }
}

export const releaseName = (fileURL: string) => reserved.delete(fileURL)
