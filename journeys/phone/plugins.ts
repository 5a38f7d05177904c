import { openDB } from 'idb'
import { installFakePhone } from '../../src/platform/phone-bridge/fake-phone'

const READY = 'deviceready'
const DISK = 'phone'
const STORE = 'files'
const TAPPED_PUSH = 'tapped-push'

const phone = installFakePhone()
const { files, navigator: services } = phone

// What the page may show of it, the journey reads here: see `serveApp`.
Object.assign(globalThis, { phoneFiles: files })
if (navigator.userAgent.includes('iPhone'))
  Object.assign(globalThis, {
    WkWebView: {
      convertFilePath: (address: string) =>
        address.replace('file://', `${location.origin}/_app_file_`),
    },
  })

/** What the phone's storage holds outlives the app. */
const disk = openDB(DISK, 1, { upgrade: (database) => void database.createObjectStore(STORE) })

const listDatabases = indexedDB.databases.bind(indexedDB)
// An app that empties its databases does not empty the phone.
indexedDB.databases = async () => (await listDatabases()).filter(({ name }) => name !== DISK)

async function startPhone() {
  const database = await disk
  for (const address of await database.getAllKeys(STORE))
    files.set(String(address), await database.get(STORE, address))
  const [put, remove] = [files.set.bind(files), files.delete.bind(files)]
  files.set = (address, file) => {
    database.put(STORE, file, address)
    return put(address, file)
  }
  files.delete = (address) => {
    database.delete(STORE, address)
    return remove(address)
  }
}

/** Whoever listens late is told at once, as a phone does. */
const ready = startPhone()
const listen = document.addEventListener.bind(document)
document.addEventListener = (type: string, ...rest: [EventListener]) => {
  listen(type, ...rest)
  if (type === READY) ready.then(() => document.dispatchEvent(new Event(READY)))
}

/** A push that was tapped while the app was closed reaches it as soon as it takes pushes. */
const { plugin, send } = phone.pushes
const register = plugin.init
plugin.init = (options) => {
  const tapped = sessionStorage.getItem(TAPPED_PUSH)
  sessionStorage.removeItem(TAPPED_PUSH)
  if (tapped) setTimeout(() => send('notification', JSON.parse(tapped)))
  return register(options)
}

/** Another picture each time. */
services.camera.getPicture = async (succeed) => {
  const canvas = new OffscreenCanvas(640, 480)
  const drawing = canvas.getContext('2d')
  if (drawing) {
    drawing.fillStyle = `hsl(${Math.random() * 360} 60% 60%)`
    drawing.fillRect(0, 0, canvas.width, canvas.height)
  }
  const picture = await canvas.convertToBlob({ type: 'image/jpeg' })
  const address = `file:///cache/${Date.now()}.jpg`
  files.set(address, new File([picture], `${Date.now()}.jpg`, { type: picture.type }))
  succeed(address)
}
