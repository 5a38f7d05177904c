/**
 * Holds the icons as path data, which `icons.ts` turns into markup and into the type of their
 * names; `satisfies` keeps the keys exact for that. Shapes that recur come from `circle`, `box`
 * and the constants, and are joined as plain strings. That works because each piece starts with an
 * absolute `M`, wherever the one before it ended. A circle is two half arcs from its leftmost
 * point, as one arc that ends where it starts draws nothing: `circle(12, 12, 2)` starts at 10 12,
 * goes 4 to the right and 4 back.
 */
const circle = (x: number, y: number, radius: number) =>
  `M${x - radius} ${y}a${radius} ${radius} 0 1 0 ${2 * radius} 0a${radius} ${radius} 0 1 0 ${-2 * radius} 0z`

/**
 * The corner radius that `box` uses, in units of the 24 box. Paths written out by hand, such as
 * `CAMERA` and `TRAY`, repeat 1.6 as a plain number, so a change here does not reach them and
 * would leave the icons with unlike corners.
 */
const CORNER = 1.6

/**
 * Goes clockwise from the end of the top left corner, with straight sides shortened by a corner at
 * both ends. `box(4, 4.5, 16, 6)` starts at 5.6 4.5, runs 12.8 across and 2.8 down, then the same
 * lengths back as -12.8 and -2.8. Width and height must be at least 3.2, or the sides turn round
 * and the outline crosses itself.
 */
const box = (x: number, y: number, width: number, height: number) =>
  [
    `M${x + CORNER} ${y}h${width - 2 * CORNER}a${CORNER} ${CORNER} 0 0 1 ${CORNER} ${CORNER}`,
    `v${height - 2 * CORNER}a${CORNER} ${CORNER} 0 0 1 ${-CORNER} ${CORNER}`,
    `h${2 * CORNER - width}a${CORNER} ${CORNER} 0 0 1 ${-CORNER} ${-CORNER}`,
    `v${2 * CORNER - height}a${CORNER} ${CORNER} 0 0 1 ${CORNER} ${-CORNER}z`,
  ].join('')

/**
 * The closed body that `Camera` and `SwitchCamera` share, from 3 to 21 across and from 5 to 19.5
 * down. What is put inside must fit below the top edge at 7.5: the lens of `Camera` reaches from
 * 9.8 to 16.6.
 */
const CAMERA =
  'M4.6 7.5h2.9L9 5h6l1.5 2.5h2.9A1.6 1.6 0 0 1 21 9.1v8.8a1.6 1.6 0 0 1-1.6 1.6H4.6A1.6 1.6 0 0 1 3 17.9V9.1a1.6 1.6 0 0 1 1.6-1.6z'
/**
 * The head of the pin without its needle. Its lower edge lies at 13.5 and runs from 6.5 to 17.5,
 * so the needle in `Pin` and `PinFull` starts at 12 13.5. `PinFull` uses the head as stroke and as
 * fill, which keeps both states the same size; the needle is a stroke only, as a single line has
 * no area to fill.
 */
const PIN = 'M9 3.5h6l-.8 6.1 3.3 3.9h-11l3.3-3.9z'
/**
 * Left open on purpose of the shape: a closing `z` would draw a lid from 20 back to 4 at the
 * height of 15.5, just where the stem of the arrow in `Upload` starts and that of `Download` ends.
 */
const TRAY = 'M4 15.5v2.9A1.6 1.6 0 0 0 5.6 20h12.8a1.6 1.6 0 0 0 1.6-1.6v-2.9'
/**
 * A line of .01 with round ends shows as a dot as wide as the stroke, so each row is a dot at 4
 * and a line from 8.5 to 20. The rows are 5.5 apart. `Tasks` and `List` both draw this, and a
 * change alters the two together.
 */
const ROWS = 'M4 6.5h.01M4 12h.01M4 17.5h.01M8.5 6.5h11.5M8.5 12h11.5M8.5 17.5h11.5'

/**
 * Every icon of the app, in a box of 24 by 24: `line` is drawn as a stroke of 2 with round ends, `fill` is
 * filled. Icons are outlines; a filled one is a state (`ChatFull`, `PinFull`) or a control of a player.
 */
export const drawings = {
  ActivityFeed: { line: 'M3.5 6h1.5M3.5 12h1.5M3.5 18h1.5M9 6h11.5M9 12h11.5M9 18h11.5' },
  Asset: { line: 'M12 3.2l7.8 4.4v8.8L12 20.8l-7.8-4.4V7.6zM4.4 7.7L12 12l7.6-4.3M12 12v8.6' },
  Chat: {
    line: 'M5.1 4.5h13.8a1.6 1.6 0 0 1 1.6 1.6v8.8a1.6 1.6 0 0 1-1.6 1.6H11l-4 3.8v-3.8H5.1a1.6 1.6 0 0 1-1.6-1.6V6.1a1.6 1.6 0 0 1 1.6-1.6z',
  },
  Home: { line: 'M3.5 11.5L12 4l8.5 7.5M6 9.6V20h12V9.6M10 20v-5.5h4V20' },
  Organization: {
    line: 'M5 20.5v-16a1 1 0 0 1 1-1h7a1 1 0 0 1 1 1v16M14 9.5h4a1 1 0 0 1 1 1v10M3 20.5h18M8.2 7.5h2.6M8.2 11.5h2.6M8.2 15.5h2.6',
  },
  Personnel: { line: `${circle(12, 8, 3.7)}M4.8 20.3c0-3.7 3.2-5.9 7.2-5.9s7.2 2.2 7.2 5.9` },
  Project: {
    line: `${box(3, 7.5, 18, 12.5)}M8.5 7.5V5.1a1.6 1.6 0 0 1 1.6-1.6h3.8a1.6 1.6 0 0 1 1.6 1.6v2.4M3 13h18`,
  },
  Calendar: { line: `${box(3.5, 5.5, 17, 15)}M3.5 10.2h17M8 3v4M16 3v4` },
  NavigateTo: { line: 'M20.3 3.7l-6.5 16.6-3.2-6.9-6.9-3.2z' },
  SearchOptions: { line: `M3 7h8M17 7h4M3 17h4M13 17h8${circle(14, 7, 3)}${circle(10, 17, 3)}` },
  Tasks: { line: ROWS },
  Folder: {
    line: 'M4.6 5h4.6l2.2 2.5h8A1.6 1.6 0 0 1 21 9.1v8.3a1.6 1.6 0 0 1-1.6 1.6H4.6A1.6 1.6 0 0 1 3 17.4V6.6A1.6 1.6 0 0 1 4.6 5z',
  },
  Plus: { line: 'M12 5v14M5 12h14' },
  Back: { line: 'M15 5l-7 7 7 7' },

  Next: { line: 'M9 5l7 7-7 7' },
  Up: { line: 'M6 15l6-6 6 6' },
  Down: { line: 'M6 9l6 6 6-6' },
  ArrowUp: { line: 'M12 19.5v-15M5.5 11L12 4.5l6.5 6.5' },
  ArrowDown: { line: 'M12 4.5v15M5.5 13l6.5 6.5 6.5-6.5' },
  ArrowRight: { line: 'M4.5 12h15M13 5.5l6.5 6.5-6.5 6.5' },
  Parent: { line: 'M9 5L4.5 9.5 9 14M4.5 9.5H15a4.5 4.5 0 0 1 4.5 4.5v4' },
  Reassign: { line: 'M15 5l4.5 4.5L15 14M19.5 9.5H9A4.5 4.5 0 0 0 4.5 14v4' },

  Menu: { line: 'M4 6.5h16M4 12h16M4 17.5h16' },
  More: { fill: circle(12, 5, 2) + circle(12, 12, 2) + circle(12, 19, 2) },
  MoreRow: { fill: circle(5, 12, 2) + circle(12, 12, 2) + circle(19, 12, 2) },
  Search: { line: `${circle(10.5, 10.5, 6.4)}M15.3 15.3L20 20` },
  Minus: { line: 'M5 12h14' },
  Close: { line: 'M6 6l12 12M18 6L6 18' },
  Check: { line: 'M5 12.5L9.7 17 19 7.5' },
  Edit: {
    line: 'M4.5 19.5l.8-3.9L16 4.9a1.6 1.6 0 0 1 2.2 0l.9.9a1.6 1.6 0 0 1 0 2.2L8.4 18.7z',
  },
  Trash: {
    line: 'M4.5 6.5h15M9 6.5V4h6v2.5M6.5 6.5l.9 13.5h9.2l.9-13.5M10.5 10.5v5.5M13.5 10.5v5.5',
  },
  Replace: { line: 'M4 8.5h16M16 4.5l4 4-4 4M20 15.5H4M8 11.5l-4 4 4 4' },
  Drag: { line: 'M4 8h16M4 12h16M4 16h16' },
  Sweep: {
    line: 'M20 4l-7.3 7.3M9.4 9.8l4.8 4.8c-1 3.3-4.6 5.6-10.2 5.4.9-1.2 1.3-2.4 1.4-3.8.2-2.8 1.6-5.4 4-6.4z',
  },
  Settings: {
    line: `M10.3 5.6 10.8 3.2 13.2 3.2 13.7 5.6 15.3 6.3 17.4 4.9 19.1 6.6 17.7 8.7 18.4 10.3 20.8 10.8 20.8 13.2 18.4 13.7 17.7 15.3 19.1 17.4 17.4 19.1 15.3 17.7 13.7 18.4 13.2 20.8 10.8 20.8 10.3 18.4 8.7 17.7 6.6 19.1 4.9 17.4 6.3 15.3 5.6 13.7 3.2 13.2 3.2 10.8 5.6 10.3 6.3 8.7 4.9 6.6 6.6 4.9 8.7 6.3z${circle(12, 12, 2.8)}`,
  },

  List: { line: ROWS },
  Cards: { line: box(4, 4.5, 16, 6) + box(4, 13.5, 16, 6) },
  Tiles: { line: 'M4.5 4.5h6v6h-6zM13.5 4.5h6v6h-6zM4.5 13.5h6v6h-6zM13.5 13.5h6v6h-6z' },

  ChatFull: {
    fill: 'M5 3.5h14A2.5 2.5 0 0 1 21.5 6v9a2.5 2.5 0 0 1-2.5 2.5h-7.3L6 22.3v-4.8H5A2.5 2.5 0 0 1 2.5 15V6A2.5 2.5 0 0 1 5 3.5zM7 7.4v1.8h10V7.4zM7 11.6v1.8h7v-1.8z',
  },
  Send: { line: 'M4 11.5L20 4l-4 15.5-4.2-6.3zM11.8 13.2L20 4' },
  Mail: { line: `${box(3.5, 5.5, 17, 13)}M4.2 7.3l7.8 6 7.8-6` },
  Phone: {
    line: 'M6.2 3.8L9 3.5l1.8 4.6-2.1 1.6a12.6 12.6 0 0 0 5.6 5.6l1.6-2.1 4.6 1.8-.3 2.8a2.7 2.7 0 0 1-2.8 2.5C10 19.6 4.4 14 3.7 6.6a2.7 2.7 0 0 1 2.5-2.8z',
  },
  HangUp: {
    line: 'M3 13.6C3.2 10 7.4 8.2 12 8.2s8.8 1.8 9 5.4l-.4 2-4.5-.8-.4-2.9a13.6 13.6 0 0 0-7.4 0l-.4 2.9-4.5.8z',
  },
  Microphone: {
    line: 'M12 3a3 3 0 0 1 3 3v5.5a3 3 0 0 1-6 0V6a3 3 0 0 1 3-3zM5.5 11.5a6.5 6.5 0 0 0 13 0M12 18v3',
  },
  MicrophoneOff: {
    line: 'M4 4l16 16M9 9v2.5a3 3 0 0 0 4.6 2.5M15 10.4V6a3 3 0 0 0-5.7-1.3M5.5 11.5a6.5 6.5 0 0 0 10.6 5M18.5 11.5a6.4 6.4 0 0 1-.3 1.9M12 18v3',
  },
  ShareScreen: { line: `${box(3, 4, 18, 12.5)}M12 13V7.7M9.6 9.9L12 7.5l2.4 2.4M8.5 20h7` },

  Camera: { line: CAMERA + circle(12, 13.2, 3.4) },
  SwitchCamera: {
    line: `${CAMERA}M8.7 12.5a3.5 3.5 0 0 1 6.4-1M15.3 14a3.5 3.5 0 0 1-6.4 1M15.4 9.5v2.2h-2.2M8.6 17v-2.2h2.2`,
  },
  Video: { line: `${box(3, 6.5, 12, 11)}M15 11l6-3.5v9L15 13` },
  VideoOff: {
    line: 'M4 4l16 16M6 6.5H4.6A1.6 1.6 0 0 0 3 8.1v7.8a1.6 1.6 0 0 0 1.6 1.6h8.8a1.6 1.6 0 0 0 1.4-.8M10.5 6.5h2.9A1.6 1.6 0 0 1 15 8.1V11l6-3.5v9l-2.7-1.6',
  },
  Image: {
    line: `${box(3.5, 4.5, 17, 15)}M4 16.5l4.7-4.7 4.1 4.1 2.5-2.5L20 18M16 8.8h.01`,
  },
  Document: {
    line: 'M13.5 3.5H7.1a1.6 1.6 0 0 0-1.6 1.6v13.8a1.6 1.6 0 0 0 1.6 1.6h9.8a1.6 1.6 0 0 0 1.6-1.6V8.5zM13.5 3.5v5h5M9 13h6M9 16.5h6',
  },
  Form: {
    line: `${box(4.5, 3.5, 15, 17)}M8 9l1.2 1.2 2.2-2.2M14 9h2.3M8 15l1.2 1.2 2.2-2.2M14 15h2.3`,
  },
  Attach: {
    line: 'M19.5 11.3l-7.2 7.3a4.6 4.6 0 0 1-6.5-6.5l7.6-7.6a3.1 3.1 0 0 1 4.4 4.4l-7.6 7.6a1.5 1.5 0 0 1-2.2-2.2l6.8-6.8',
  },
  Upload: { line: `M12 15.5v-11M7.5 9L12 4.5 16.5 9${TRAY}` },
  Download: { line: `M12 4.5v11M7.5 11l4.5 4.5 4.5-4.5${TRAY}` },
  Play: { fill: 'M7 5.1v13.8a1 1 0 0 0 1.5.9l11.4-6.9a1 1 0 0 0 0-1.8L8.5 4.2a1 1 0 0 0-1.5.9z' },
  Pause: { fill: 'M6.5 5h4v14h-4zM13.5 5h4v14h-4z' },
  Stop: { fill: 'M6 7a1 1 0 0 1 1-1h10a1 1 0 0 1 1 1v10a1 1 0 0 1-1 1H7a1 1 0 0 1-1-1z' },

  People: {
    line: `${circle(9, 8, 3.3)}M2.8 19.5c0-3.2 2.8-5.2 6.2-5.2s6.2 2 6.2 5.2M15.5 4.9a3.3 3.3 0 0 1 0 6.2M17.8 14.8c2.1.7 3.4 2.4 3.4 4.7`,
  },
  PersonAdd: {
    line: `${circle(10, 8, 3.6)}M3.5 19.8c0-3.4 2.9-5.5 6.5-5.5 1.6 0 3.1.4 4.2 1.2M18 14v6M15 17h6`,
  },
  Bell: { line: 'M6 16.5V11a6 6 0 0 1 12 0v5.5l1.7 1.7H4.3zM10 21h4' },
  Pin: { line: `${PIN}M12 13.5v7` },
  PinFull: { line: `${PIN}M12 13.5v7`, fill: PIN },
  Tag: { line: 'M9.5 4l-2 16M16.5 4l-2 16M4.5 9h15.5M4 15h15.5' },
  Clock: { line: `${circle(12, 12, 8.5)}M12 7.3V12l3 2.2` },
  Lock: { line: `${box(5, 10.5, 14, 10)}M8 10.5V8a4 4 0 0 1 8 0v2.5` },
  ThumbsUp: {
    line: 'M7.5 10.5l3.7-7a2.3 2.3 0 0 1 2.3 2.3V9h5a1.9 1.9 0 0 1 1.9 2.2l-1.1 7.1a2 2 0 0 1-2 1.7H7.5zM7.5 10.5H3.8V20h3.7',
  },
  Alert: { line: `${circle(12, 12, 8.5)}M12 7.8v5M12 16.2v.01` },
  Warning: { line: 'M12 4l9 15.5H3zM12 10v4M12 16.7v.01' },
  Offline: {
    line: 'M4 4l16 16M7.6 8.4A4.9 4.9 0 0 0 7.5 18H17.5M10.8 6.4a5.6 5.6 0 0 1 6.6 4.6 3.7 3.7 0 0 1 2.8 5.2',
  },
  Retry: { line: 'M19.6 12.5a7.6 7.6 0 1 1-2-5.7L20 9.2M20 4.5v4.7h-4.7' },
  Spinner: { line: 'M12 3.5A8.5 8.5 0 1 1 3.5 12' },
  Dot: { fill: circle(12, 12, 11) },
} satisfies Record<string, { line?: string; fill?: string }>
