import { loadEnv, type Plugin } from 'vite'

const ADDRESSES = ['FBURL', 'API_URL', 'FILE_GATEWAY_API_URL', 'ZIP_API_URL', 'APP_URL']

/** The maps service writes on its maps in a font from here. */
const FONT_HOSTS = ['https://fonts.googleapis.com', 'https://fonts.gstatic.com']

/** Where the page may load from and talk to; nothing in it needs evaluated code. */
function contentSecurityPolicy(hosts: string[], isDevelopment: boolean) {
  const liveReload = isDevelopment ? ['http://localhost:*', 'ws://localhost:*'] : []
  const sources = {
    'default-src': [
      "'self'",
      "'unsafe-inline'",
      'gap://ready',
      'file:',
      'cdvfile:',
      'data:',
      'blob:',
      'https:',
      'wss:',
      ...hosts,
      ...liveReload,
    ],
    'style-src': ["'self'", "'unsafe-inline'", 'data:', FONT_HOSTS[0]],
    'font-src': ["'self'", 'data:', ...FONT_HOSTS],
    'media-src': ['*', 'blob:', 'data:'],
    'img-src': ['*', 'data:', 'blob:', 'android-webview-video-poster:'],
  }
  return Object.entries(sources)
    .map(([directive, values]) => `${directive} ${values.join(' ')}`)
    .join('; ')
}

/** Adds to the host page what depends on the build: its security policy and the phone's bridge. */
export const hostPage = (target: string): Plugin => {
  let settings: Record<string, string> = {}
  let isDevelopment = false
  return {
    name: 'host-page',
    configResolved({ mode, envDir, command }) {
      settings = loadEnv(mode, envDir || process.cwd(), 'ORLIN_')
      isDevelopment = command === 'serve'
    },
    transformIndexHtml() {
      const hosts = ADDRESSES.flatMap((name) => settings[`ORLIN_${name}`] || []).flatMap(
        (address) => {
          const { origin } = new URL(address)
          return [origin, origin.replace(/^http/, 'ws')]
        },
      )
      const policy = {
        tag: 'meta',
        attrs: {
          'http-equiv': 'Content-Security-Policy',
          content: contentSecurityPolicy([...new Set(hosts)], isDevelopment),
        },
        injectTo: 'head-prepend' as const,
      }
      const bridge = { tag: 'script', attrs: { src: 'cordova.js' }, injectTo: 'head' as const }
      return target === 'WEB' ? [policy] : [policy, bridge]
    },
  }
}
