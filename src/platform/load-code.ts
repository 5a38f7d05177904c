const files = new Map<string, Promise<unknown>>()

/** Leaves it in the browser's cache, where the import finds it. */
async function fetchScript(address: string) {
  const response = await fetch(address)
  if (!response.ok) throw new Error(`${address} was answered with ${response.status}`)
  await response.arrayBuffer()
}

const addSheet = (address: string) =>
  new Promise((resolve, reject) => {
    const link = document.createElement('link')
    link.rel = 'stylesheet'
    link.href = address
    link.onload = resolve
    link.onerror = () => {
      link.remove()
      reject(new Error(`${address} could not be fetched`))
    }
    document.head.append(link)
  })

function fetchFile(name: string) {
  const address = import.meta.env.BASE_URL + name
  const known = files.get(address)
  if (known) return known
  const file = name.endsWith('.css') ? addSheet(address) : fetchScript(address)
  files.set(address, file)
  file.catch(() => files.delete(address))
  return file
}

/**
 * Every `import()` of the web app comes here, with the names of the files that it needs. Some browsers
 * never ask again for a module that was missing once: so none is imported before all are there.
 */
export async function loadCode<Code>(importIt: () => Promise<Code>, names: string[] = []) {
  await Promise.all(names.map(fetchFile))
  return importIt()
}
