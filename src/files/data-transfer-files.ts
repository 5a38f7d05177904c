/** What computers put into folders for themselves. */
const OWN_NOTES = /^(\.DS_Store|\._.*|Thumbs\.db|desktop\.ini)$/i

const readFolder = (folder: FileSystemDirectoryEntry) => {
  const reader = folder.createReader()
  const readPart = () =>
    new Promise<FileSystemEntry[]>((resolve, reject) => reader.readEntries(resolve, reject))
  // A browser gives a large folder in parts, the last of them empty.
  const readRest = async (found: FileSystemEntry[]): Promise<FileSystemEntry[]> => {
    const part = await readPart()
    return part.length > 0 ? readRest([...found, ...part]) : found
  }
  return readRest([])
}

async function filesIn(entry: FileSystemEntry): Promise<File[]> {
  if (OWN_NOTES.test(entry.name)) return []
  if (entry.isFile)
    return [
      await new Promise<File>((resolve, reject) =>
        (entry as FileSystemFileEntry).file(resolve, reject),
      ),
    ]
  const entries = await readFolder(entry as FileSystemDirectoryEntry)
  return (await Promise.all(entries.map(filesIn))).flat()
}

/**
 * The files of a drop, those in dropped folders too. What a drop holds can be read only while its event
 * lasts, so this is called at once; the answer may come later.
 */
export async function getDataTransferFiles(event: {
  dataTransfer: Pick<DataTransfer, 'files' | 'items'> | null
}): Promise<File[]> {
  const { files, items } = event.dataTransfer ?? {}
  const dropped = [...(files ?? [])]
  const entries = [...(items ?? [])].flatMap((item) => item.webkitGetAsEntry?.() ?? [])
  const hasFolders = entries.some(({ isDirectory }) => isDirectory)
  return hasFolders ? (await Promise.all(entries.map(filesIn))).flat() : dropped
}
