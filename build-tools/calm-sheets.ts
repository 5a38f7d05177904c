import type { Plugin } from 'vite'

/**
 * A sheet that styles any element after any other has the browser style half of the page anew with each
 * row of any list. The calendar's own sheet does so, and its page is not even open.
 */
export const calmSheets = (): Plugin => ({
  name: 'calm-sheets',
  enforce: 'pre',
  transform: {
    filter: { id: /react-big-calendar\.css/ },
    handler: (sheet) => sheet.replaceAll('> * + *', '> :where(:not(:first-child))'),
  },
})
