export { answerOf } from './callbacks'
export { phoneBridge } from './cordova-bridge'
export {
  type PhoneFile,
  type PhoneFileSystem,
  type PhoneFolder,
  readBytes,
  writeFile,
} from './files'
export * from './phone-bridge'
export { platformReady } from './platform-ready'
