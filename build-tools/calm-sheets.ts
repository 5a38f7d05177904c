import type { Plugin } from 'vite'

const GROUP = String.raw`\((?:[^()]|\((?:[^()]|\([^()]*\))*\))*\)`

/** A selector for elements that have one of several names, as ".row > :is(.a, .b):hover". */
const CHOICE = new RegExp(
  String.raw`(?<=[{},])((?:(?:[^{},;()]|${GROUP})*(?:[ >+~]|${GROUP}))?):(is|where)\(([^()]+)\)((?:[^{},;() >+~]|${GROUP})*)(?=[,{])`,
  'g',
)

/**
 * The browser finds the rules of an element by its names. One that leaves a choice is tried on every
 * element of the page, so each name gets a selector of its own. They must count as much as before.
 */
const nameEach = (sheet: string) =>
  sheet.replace(CHOICE, (selector, before, kind, choice, after) => {
    const names: string[] = choice.split(',')
    if (kind === 'is' && !names.every((name) => /^\.[\w-]+$/.test(name))) return selector
    return names.map((name) => before + (kind === 'is' ? name : `:where(${name})`) + after).join()
  })

/** Has the browser do little for each new row of a list. */
export const calmSheets = (): Plugin => ({
  name: 'calm-sheets',
  enforce: 'pre',
  // A sheet that styles any element after any other has half of the page styled anew with each row.
  // The calendar's own sheet does so, and its page is not even open.
  transform: {
    filter: { id: /react-big-calendar\.css/ },
    handler: (sheet) => sheet.replaceAll('> * + *', '> :where(:not(:first-child))'),
  },
  generateBundle: {
    order: 'post',
    handler(_options, files) {
      for (const file of Object.values(files))
        if (file.type === 'asset' && file.fileName.endsWith('.css'))
          file.source = nameEach(String(file.source))
    },
  },
})
