// @vitest-environment node
import { createCanvas } from '@napi-rs/canvas'
import { expect, test, vi } from 'vitest'
import { enterCompany } from '../../test-company'
import { placeEach, tellApart, toFileName } from './zip-contents'

/**
 * The stranger stands for somebody outside the organization, whose requests are refused
 * throughout.
 */
const { server, org, user: rigger, stranger } = await enterCompany('user', 'stranger')

/**
 * The answer to an upload request. The name is the folder followed by the record's id and is what
 * the reports send back; the headers have to go with the PUT just as they came. Some cases below
 * use the type for answers of which they need only the url.
 */
interface Permit {
  firebaseId: string
  name: string
  url: string
  headers: Record<string, string>
}
/**
 * The default folder begins with the organization, as the gateway demands. The body is spread
 * last, so a case can send another path.
 */
const request = (body: object, member = rigger) =>
  member.gateway('POST', '/request-upload', { path: `${org}/p/t`, method: 'put', ...body })
/**
 * Headers in more replace those of the permit, which lets a case send a type other than the signed
 * one.
 */
const put = ({ url, headers }: Permit, content: string | Uint8Array<ArrayBuffer>, more = {}) =>
  fetch(url, { method: 'PUT', headers: { ...headers, ...more }, body: new Blob([content]) })
const report = (name: string, member = rigger) =>
  member.gateway('POST', '/upload-success', { name })

/**
 * Goes the whole way of request, PUT and report, since a file can be read only after its success
 * is reported. An empty type sends no header at all.
 */
async function upload(filename: string, type: string, content: string | Uint8Array<ArrayBuffer>) {
  const { body } = await request({ filename, headers: type ? { 'Content-Type': type } : {} })
  const permit: Permit = body
  expect((await put(permit, content)).status).toBe(200)
  expect((await report(permit.name)).status).toBe(200)
  const read = (await rigger.gateway('GET', `/files/${permit.firebaseId}`)).body as { url: string }
  return { id: permit.firebaseId, read, url: read.url }
}

test('a file goes in by a signed address, once, and comes out as it went in', async () => {
  const { body } = await request({
    filename: 'plan.txt',
    headers: { 'Content-Type': 'text/plain' },
  })
  const permit: Permit = body
  // Nothing is in storage yet, so the report fails and the record stays pending.
  expect((await report(permit.name)).status).toBe(404)
  // The address was given for text/plain, and another type does not fit it.
  expect((await put(permit, 'x', { 'Content-Type': 'text/html' })).status).toBe(403)
  // An address for PUT does not serve to read.
  expect((await fetch(permit.url)).status).toBe(403)
  expect((await put(permit, 'Höhe 12 m')).status).toBe(200)
  expect((await report(permit.name, stranger)).status).toBe(401)
  // The second report finds the file available and returns without describing it again.
  expect([(await report(permit.name)).status, (await report(permit.name)).status]).toEqual([
    200, 200,
  ])
  // Once reported, the content is final: the same address takes nothing more.
  expect((await put(permit, 'something else')).status).toBe(403)
  expect(server.read(`file-metadata/${permit.firebaseId}/s3Status`)).toBe('available')

  const { url } = (await rigger.gateway('GET', `/files/${permit.firebaseId}`)).body as Permit
  expect(await (await fetch(url)).text()).toBe('Höhe 12 m')
  // The name is added to a finished address, which stays valid with it. The slash comes out as a
  // space, so the name cannot point into a folder.
  const named = await fetch(`${url}&downloadas=${encodeURIComponent('Mast/1 & 2.txt')}`)
  expect(named.headers.get('content-disposition')).toBe(
    "attachment; filename*=UTF-8''Mast%201%20%26%202.txt",
  )
  // The text has 9 characters but 10 bytes, as ö takes two in UTF-8. The range counts bytes.
  const part = await fetch(url, { headers: { Range: 'bytes=0-0' } })
  expect([part.status, await part.text(), part.headers.get('content-range')]).toEqual([
    206,
    'H',
    'bytes 0-0/10',
  ])
  // The answer is 404 and not 401, so it does not tell a stranger whether the file exists.
  expect((await stranger.gateway('GET', `/files/${permit.firebaseId}`)).status).toBe(404)
})

test('a failed upload leaves nothing, and nobody puts files into a foreign organization', async () => {
  const permit: Permit = (await request({ filename: 'a.jpg' })).body
  await put(permit, 'half')
  await rigger.gateway('POST', '/upload-error', { name: permit.name })
  expect(server.read(`file-metadata/${permit.firebaseId}`)).toBeNull()
  // With the record gone, the address is worth nothing, though its time may not be over.
  expect((await put(permit, 'late')).status).toBe(403)
  // The content leaves storage some time after the record, hence the wait.
  await vi.waitFor(() => expect(server.filesInStorage()).not.toContain(permit.firebaseId))
  expect((await request({ filename: 'a.jpg' }, stranger)).status).toBe(401)
  // An empty part or one of dots alone spoils a path. Its form is checked before the membership,
  // so '../x' gives 400 and not 401.
  for (const path of ['', '../x', `${org}/../x`, `${org}//x`])
    expect([path, (await request({ path })).status]).toEqual([path, 400])
})

// Each row has a name, the type given at upload, how the file is offered and, where it differs,
// the type it is served with. Of a list such as 'image/png,text/html' only the part before the
// comma is left, which also cuts the second codec off the film.
test.each([
  ['scan.svg', 'image/svg+xml', 'attachment'],
  ['page.html', 'text/html', 'attachment'],
  ['photo.png', 'image/png', 'inline'],
  ['two.png', 'image/png,text/html', 'inline', 'image/png'],
  ['film.webm', 'video/webm;codecs=vp8,opus', 'inline', 'video/webm;codecs=vp8'],
  ['loud.svg', 'image/SVG+XML', 'attachment'],
  ['odd', 'text', 'attachment', 'application/octet-stream'],
  ['notes.txt', 'text/plain', 'inline', 'text/plain;charset=utf-8'],
  ['old.txt', 'text/plain;charset=latin1', 'inline'],
])('%s never acts as a page of this site', async (name, type, disposition, shownType = type) => {
  // The content is the same script in an SVG for each row, so the outcome depends on the declared
  // type alone.
  const { url } = await upload(name, type, '<svg onload="alert(1)"/>')
  const { headers } = await fetch(url)
  expect(headers.get('content-disposition')).toBe(`${disposition}; filename*=UTF-8''${name}`)
  expect(headers.get('content-type')).toBe(shownType)
  expect(headers.get('x-content-type-options')).toBe('nosniff')
  expect(headers.get('content-security-policy')).toMatch(/^sandbox;/)
})

test('a photo is described at once, and its previews are made of it', async () => {
  const canvas = createCanvas(900, 600)
  const drawing = canvas.getContext('2d')
  drawing.fillStyle = '#c00'
  drawing.fillRect(0, 0, 900, 600)
  const { id } = await upload('roof.jpg', 'image/jpeg', new Uint8Array(await canvas.encode('jpeg')))
  // Crops are square and no preview is larger than its source: tb800 ends at 600, the shorter
  // side, and pv1024 stays at 900 by 600.
  expect(server.read(`file-metadata/${id}`)).toMatchObject({
    md: { ImageWidth: 900, ImageHeight: 600 },
    tb: { tb200: { w: 200, h: 200 }, tb800: { w: 600, h: 600 } },
    pv: { pv1024: { w: 900, h: 600 } },
  })
  const ask = async (path: string) => {
    const { url } = (await rigger.call('GET', `/files/${id}/picture?${path}`)).body as Permit
    const answer = await fetch(url)
    const size = (await answer.arrayBuffer()).byteLength
    return { type: answer.headers.get('content-type'), size }
  }
  // The first asks for a crop that covers 90 points, for which tb200 is large enough. The second
  // names no size and so gets the whole file.
  const [small, whole] = [await ask('crop=true&width=90&height=90'), await ask('')]
  expect(small.type).toBe('image/jpeg')
  expect(small.size).toBeLessThan(whole.size / 2)
  expect((await rigger.gateway('GET', `/files/${id}/preview?type=tb&preview=tb999`)).status).toBe(
    404,
  )
})

test.each(['webp', 'avif'] as const)('a picture of the kind %s has previews, too', async (kind) => {
  // The sides are uneven numbers that differ, so swapped or rounded sizes would show.
  const canvas = createCanvas(301, 202)
  const content = new Uint8Array(await canvas.encode(kind as 'webp'))
  const { id } = await upload(`roof.${kind}`, `image/${kind}`, content)
  expect(server.read(`file-metadata/${id}/md`)).toMatchObject({ ImageWidth: 301, ImageHeight: 202 })
  const { url } = (await rigger.call('GET', `/files/${id}/picture?width=90&height=90`))
    .body as Permit
  // The upload was no JPEG, so this type shows that a preview is served and not the file itself.
  expect((await fetch(url)).headers.get('content-type')).toBe('image/jpeg')
})

test.each(['personnel', 'teams', 'assets', 'organizations'])(
  'the pictures of deleted %s go with them, and those of others stay',
  (collection) => {
    const [own, others] = ['own', 'others'].map((id) => ({ id, collection }))
    const add = (id: string, attachable: unknown) => ({
      [`file-metadata/${collection}-${id}`]: { name: 'x.jpg', attachable },
      [`${collection}/${id}`]: {
        name: 'x',
        avatar: { id: `${collection}-${id}`, collection: 'file-metadata' },
      },
    })
    // Both files are attached to the first record, but each is the picture of a different one. The
    // second file has to outlive both deletions: being attached to a deleted record is not enough,
    // nor is being its picture, unless both are true of the same record.
    server.write({ ...add('own', own), ...add('others', own) })
    const isThere = (id: string) => server.read(`file-metadata/${collection}-${id}`) !== null
    expect([isThere('own'), isThere('others')]).toEqual([true, true])
    for (const record of [own, others]) server.write({ [`${collection}/${record?.id}`]: null })
    expect([isThere('own'), isThere('others')]).toEqual([false, true])
  },
)

// The length is limited in two ways. 120 signs may stay before the ending, but 72 Thai letters of
// three bytes each already make 216 bytes, or 220 with '.jpg'. The crane takes two UTF-16 units,
// so a cut at 120 would halve it, and it is dropped whole. Half a pair and signs that reverse the
// text are left out, and a name of which nothing remains becomes 'file'.
test.each([
  [`../${'x'.repeat(200)}.zip`, `${'x'.repeat(120)}.zip`],
  [`${'x'.repeat(119)}🏗`, 'x'.repeat(119)],
  [`${'ภ'.repeat(120)}.jpg`, `${'ภ'.repeat(72)}.jpg`],
  ['..', 'file'],
  ['roof \ud83c.jpg', 'roof .jpg'],
  ['roof\u202egpj.exe', 'roofgpj.exe'],
])('%s is stored as %s', (name, safe) => {
  expect(toFileName(name)).toBe(safe)
})

test('a file in a zip has its ending without the signs that turn text around', () => {
  // The last part of the place gives the name in the zip, and the record's own name gives only the
  // ending.
  const record = { name: 'a.\u202egpj' }
  expect(placeEach([{ id: 'a', record, place: ['Roof', 'Labels 1'] }])).toEqual([
    'Roof/Labels 1.gpj',
  ])
})

test('folders of one name are told apart', () => {
  // Case does not count, as some file systems ignore it. 'mast' takes (1), so the real 'Mast (1)'
  // has to move on to 'Mast (1) (1)', and 'MAST' finds (1) taken and gets (2).
  const names = tellApart(['Mast', 'mast', 'Mast (1)', 'MAST'])
  expect(names).toEqual(['Mast', 'mast (1)', 'Mast (1) (1)', 'MAST (2)'])
})

test('all files of a project come as one zip, with folders and safe names', async () => {
  const project = server.idOf('projects', 'Mast strengthening 2026')
  // Asks for a zip, follows its job in the store until it is complete and downloads the result.
  // The answer with 201 comes before the zip is ready, so the address has to be read from the job.
  const fetchZip = async (record: string, filter: object) => {
    const options = encodeURIComponent(JSON.stringify({ isArchived: false, ...filter }))
    const answer = await rigger.call('GET', `/${record}/zip-files?&filterOptions=${options}`)
    const { zipKey, fileName } = answer.body as { zipKey: string; fileName: string }
    expect(answer.status).toBe(201)
    const job = () => server.read(`_zip-list-progress/tasks/${zipKey}`) as Record<string, string>
    await vi.waitFor(() => expect(job()?._state).toBe('complete'), 20_000)
    const zip = Buffer.from(await (await fetch(job().getUrl ?? '')).arrayBuffer())
    // The signature of a local file header, with which a zip that has entries begins.
    expect(zip.readUInt32LE(0)).toBe(0x04034b50)
    // A zip keeps the names of its entries uncompressed, and latin1 turns each byte into one
    // character, so plain ASCII paths can be searched for without unpacking.
    return { fileName, names: zip.toString('latin1') }
  }
  const labels =
    'Steel and crane/Check the delivered bracing against the drawing/Bundle labels 5.jpg'
  const ofAsset = 'Scar Top mast/2 Steelwork/'

  const whole = await fetchZip(`projects/${project}`, { useTaskFolders: true })
  expect(whole.fileName).toBe('Mast strengthening 2026.zip')
  expect(whole.names).toContain(labels)
  expect(whole.names).toContain(ofAsset)

  const milestone = server.idOf('milestones', 'Steel and crane')
  // With a milestone the zip is named after both, and files from outside it, such as the folder of
  // the asset, are missing.
  const part = await fetchZip(`projects/${project}`, { useTaskFolders: true, milestone })
  expect(part.fileName).toBe('Mast strengthening 2026 - Steel and crane.zip')
  expect(part.names).toContain(labels)
  expect(part.names).not.toContain(ofAsset)

  const hidden = 'Replace corroded bolts'
  // Looked for in the earlier zip first, so that its absence below can only come from the task
  // being private.
  expect(whole.names).toContain(hidden)
  server.write({ [`tasks/${server.idOf('tasks', hidden)}/isPrivate`]: true })
  const seen = await fetchZip(`projects/${project}`, { useTaskFolders: true })
  expect(seen.names).not.toContain(hidden)

  // The id of an asset in a project is the asset's id followed by the project's.
  const asset = server.idOf('assets', 'Scar Top mast') + project
  const { fileName } = await fetchZip(`asset-projects/${asset}`, { useTaskFolders: true })
  expect(fileName).toBe('Mast strengthening 2026 - Scar Top mast.zip')

  const requirement = server.idOf('file-requirements', 'Ground before')
  // 204 has no body, so there is no key and no job to wait for.
  expect((await rigger.call('GET', `/file-requirements/${requirement}/zip-files?`)).status).toBe(
    204,
  )
  expect((await stranger.call('GET', `/projects/${project}/zip-files?`)).status).toBe(401)
  expect((await fetch(`${server.url}/files/?ref=x&downloadas=y`)).status).toBe(404)
}, 60_000)

test('the zip of a requirement is no longer there for who has lost the sight of it', async () => {
  const requirement = server.idOf('file-requirements', 'Bundle labels')
  const path = `/file-requirements/${requirement}/zip-files?`
  const { zipRef, filename } = (await rigger.call('GET', path)).body as Record<string, string>
  // A plain fetch without the member's session: the reference in the address is all that the door
  // gets.
  const download = () => fetch(`${server.url}/files/?ref=${zipRef}&downloadas=${filename}`)
  expect((await download()).status).toBe(200)
  server.write({
    [`tasks/${server.read(`file-requirements/${requirement}/task/id`)}/isPrivate`]: true,
  })
  // The same address worked a moment ago. What the member may see is judged at the download, not
  // when the address was given out.
  expect((await download()).status).toBe(401)
})
