/** Makes the projects of the phone apps from the folder "cordova", and names what they lack: see `bin/pack`. */
import { execFileSync } from 'node:child_process'
import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

const folder = fileURLToPath(new URL('../cordova/', import.meta.url))
/**
 * Gives raw bytes, which `expectSame` needs for pictures; where text is wanted, the template
 * string around the call decodes them as UTF-8.
 */
const read = (file: string) => readFileSync(folder + file)

/**
 * The pattern wants `id` and then `version` right behind `<widget`. Without a match both stay
 * undefined, and the comparison with package.json below ends the run.
 */
const { id: APP_ID, version } =
  /<widget id="(?<id>.*?)" version="(?<version>.*?)"/.exec(`${read('config.xml')}`)?.groups ?? {}

const released = JSON.parse(`${read('../package.json')}`).version
if (version !== released) {
  console.error(`cordova/config.xml names version ${version}, package.json ${released}.`)
  process.exit(1)
}

/** What the account of the push services gives; the apps can be packed, but not reached, without it. */
const PUSH_FILES = {
  'google-services.json': JSON.stringify({
    project_info: { project_number: '0', project_id: 'stand-in' },
    client: [
      {
        client_info: {
          mobilesdk_app_id: '1:0:android:0',
          android_client_info: { package_name: APP_ID },
        },
        api_key: [{ current_key: 'stand-in' }],
      },
    ],
    configuration_version: '1',
  }),
  'GoogleService-Info.plist': `<?xml version="1.0" encoding="UTF-8"?>
<plist version="1.0"><dict><key>BUNDLE_ID</key><string>${APP_ID}</string></dict></plist>
`,
}

for (const [file, standIn] of Object.entries(PUSH_FILES))
  if (!existsSync(folder + file) || `${read(file)}` === standIn) {
    writeFileSync(folder + file, standIn)
    console.warn(`cordova/${file} is missing: a stand-in takes its place, and no push arrives.`)
  }

// Has to run after the push files are written, because the copies under `platforms` are compared
// with them below. A failing command throws here, so no check runs on a half-made project; only
// its error output is shown.
execFileSync('npx', ['cordova', 'prepare', '--no-telemetry'], {
  cwd: folder,
  stdio: ['ignore', 'ignore', 'inherit'],
})

const ANDROID = 'platforms/android/app/src/main/'
const APPLE = 'platforms/ios/Orlin Projects/'
const ICONS = `${APPLE}Assets.xcassets/AppIcon.appiconset/`
const SPLASHES = `${APPLE}Assets.xcassets/LaunchStoryboard.imageset/`

/**
 * Gathers every failed expectation, so that one run names them together instead of stopping at the
 * first.
 */
const lacks: string[] = []
const expectThat = (holds: boolean, lack: string) => void (holds || lacks.push(lack))
/**
 * A file that does not exist counts as empty text, so each of its words is reported as lacking
 * instead of the read throwing.
 */
const expectWords = (file: string, words: readonly string[]) => {
  const text = existsSync(folder + file) ? `${read(file)}` : ''
  for (const word of words) expectThat(text.includes(word), `${file}: ${word}`)
}
/**
 * Compares byte for byte. Only the copy may be absent; an original that is missing makes `read`
 * throw.
 */
const expectSame = (file: string, original: string) =>
  expectThat(existsSync(folder + file) && read(file).equals(read(original)), `${file}: ${original}`)

const { cordova } = JSON.parse(`${read('package.json')}`)
for (const [platform, web] of [
  ['android', `${ANDROID}assets/www/`],
  ['ios', 'platforms/ios/www/'],
]) {
  const { installed_plugins } = JSON.parse(`${read(`plugins/${platform}.json`)}`)
  for (const plugin of Object.keys(cordova.plugins))
    expectThat(plugin in installed_plugins, `${platform}: ${plugin}`)
  // `hostPage` adds this script tag for every target except WEB, so a page built for the web is
  // caught here.
  expectWords(`${web}index.html`, ['src="cordova.js"'])
  expectWords(`${web}cordova.js`, ['deviceready'])
}

// The quotes belong to the searched text: CAMERA becomes `"android.permission.CAMERA"`, which a
// longer permission name cannot satisfy.
expectWords(
  `${ANDROID}AndroidManifest.xml`,
  [
    'ACCESS_FINE_LOCATION',
    'CAMERA',
    'MODIFY_AUDIO_SETTINGS',
    'POST_NOTIFICATIONS',
    'RECORD_AUDIO',
    'WRITE_EXTERNAL_STORAGE',
  ]
    .map((permission) => `"android.permission.${permission}"`)
    .concat('requestLegacyExternalStorage="true"'),
)
// This is a plain text search, so the two attributes must stand in this order with one space
// between. The closing quote keeps `camera.autofocus` from passing for `camera`.
for (const part of ['camera', 'camera.autofocus', 'location', 'location.gps', 'microphone'])
  expectWords(`${ANDROID}AndroidManifest.xml`, [
    `"android.hardware.${part}" android:required="false"`,
  ])
expectWords('platforms/ios/Podfile', ["platform :ios, '13.0'"])
expectWords(`${APPLE}Orlin Projects-Info.plist`, [
  'LSSupportsOpeningDocumentsInPlace',
  'NSCameraUsageDescription',
  'NSLocationWhenInUseUsageDescription',
  'NSMicrophoneUsageDescription',
  'NSPhotoLibraryAddUsageDescription',
  'NSPhotoLibraryUsageDescription',
  'UIFileSharingEnabled',
])

expectSame('platforms/android/app/google-services.json', 'google-services.json')
expectSame(`${APPLE}Resources/GoogleService-Info.plist`, 'GoogleService-Info.plist')
expectSame(`${ANDROID}res/mipmap-xxxhdpi/ic_launcher.png`, 'pictures/android.png')
expectSame(
  `${ANDROID}res/mipmap-xxxhdpi-v26/ic_launcher_foreground.png`,
  'pictures/android-front.png',
)
expectSame(`${ANDROID}res/drawable-nodpi/ic_cdv_splashscreen.png`, 'pictures/android-splash.png')
expectSame(`${ICONS}icon-60@3x.png`, 'pictures/ios-180.png')
expectSame(`${ICONS}icon-1024.png`, 'pictures/ios-1024.png')
// One picture of any name is enough, but the folder itself must exist, or the listing throws.
expectThat(
  readdirSync(folder + SPLASHES).some((file) => file.endsWith('.png')),
  SPLASHES,
)

if (lacks.length) {
  console.error(`The phone apps lack:\n${lacks.join('\n')}`)
  process.exit(1)
}
console.log('Both phone apps hold all they need.')
