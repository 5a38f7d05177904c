const line = (path: string) =>
  `<path d="${path}" fill="none" stroke="currentColor" stroke-width="72" stroke-linecap="round" stroke-linejoin="round"/>`

const bar = (x: number, y: number, width: number) =>
  `<rect x="${x}" y="${y}" width="${width}" height="96" rx="48" fill="currentColor"/>`

const circle = (x: number, y: number, radius: number) =>
  `M${x - radius} ${y}a${radius} ${radius} 0 1 0 ${2 * radius} 0a${radius} ${radius} 0 1 0 ${-2 * radius} 0`

const box = (x: number, y: number, width: number, height: number) =>
  `M${x + 64} ${y}h${width - 128}a64 64 0 0 1 64 64v${height - 128}a64 64 0 0 1 -64 64h${128 - width}a64 64 0 0 1 -64 -64v${128 - height}a64 64 0 0 1 64 -64z`

/** Markup of shapes in a box of 1024 by 1024, in the colour of the text around them. */
export const icons = {
  ActivityFeed: [224, 464, 704].map((y) => bar(128, y, 128) + bar(336, y, 560)).join(''),
  Asset: line('M512 136L856 324V700L512 888L168 700V324zM168 324L512 512L856 324M512 512V888'),
  Chat: line(
    'M192 176H832a64 64 0 0 1 64 64V640a64 64 0 0 1 -64 64H496L304 864V704H192a64 64 0 0 1 -64 -64V240a64 64 0 0 1 64 -64z',
  ),
  Home: line('M128 512L512 160L896 512M232 424V864H792V424M424 864V624H600V864'),
  Organization: line(
    'M192 864V160H608V864M608 400H832V864M128 864H896M344 320H456M344 480H456M344 640H456',
  ),
  Personnel: line(`${circle(512, 320, 168)}M176 872C176 700 328 608 512 608S848 700 848 872`),
  Project: line(
    `${box(128, 320, 768, 544)}M352 320V216a56 56 0 0 1 56 -56H616a56 56 0 0 1 56 56V320M128 560H896`,
  ),
  Calendar: line(`${box(144, 208, 736, 672)}M144 424H880M336 128V288M688 128V288`),
  NavigateTo: line('M880 144L592 880L464 560L144 432z'),
  SearchOptions: line(
    `M128 288H496M720 288H896M128 736H304M528 736H896${circle(608, 288, 112)}${circle(416, 736, 112)}`,
  ),
  Tasks: line('M128 280L208 360L352 200M496 280H896M128 696L208 776L352 616M496 696H896'),
  Folder: line(
    'M128 256a64 64 0 0 1 64 -64H400L496 304H832a64 64 0 0 1 64 64V768a64 64 0 0 1 -64 64H192a64 64 0 0 1 -64 -64z',
  ),
  Plus: line('M512 192V832M192 512H832'),
  Back: line('M640 176L304 512L640 848'),
}

export type SvgIconName = keyof typeof icons

/** The names of the built-in icons, each standing for itself. */
export const SvgIcons = Object.fromEntries(Object.keys(icons).map((name) => [name, name])) as {
  [Name in SvgIconName]: Name
}
