import type { MouseEvent, ReactNode, TouchEvent } from 'react'
import type { Option } from '~/core-components/choosing/dropdowns'
import type { MessageKey } from '~/i18n/en'
import type { PeopleRecord } from '~/personnel/people-record'
import { PeopleItemView } from './people-item-view'
import { PeopleItemViewSimple } from './people-item-view-simple'

type Handler<Model> = (event: MouseEvent | TouchEvent, model?: Model | null) => unknown

export type PeopleHandler = Handler<PeopleRecord>

/** What both forms are drawn with. */
export interface PeopleItemFace {
  className?: string
  record?: PeopleRecord | null
  isSelected?: boolean
  /** Stands for the name where there is none. */
  nullLabel?: MessageKey
  onClick?(event: MouseEvent | TouchEvent): unknown
}

/** What only a row has. */
export interface RowLook {
  /** Stands at its end, in place of the check mark of the present choice. */
  mark?: ReactNode
  onContextMenu?: PeopleHandler
}

/** How the name stands beside a small avatar. */
export interface SimpleLook {
  showName?: boolean
  /** The name comes first. */
  rtl?: boolean
  /** In pixels, as high as wide. */
  avatarImageWidth?: number
}

interface Pressable<Model> {
  model?: Model | null
  /** Gets the model, which is null where somebody chooses nobody. */
  onClick?: Handler<Model>
}

type Shown =
  | (Pressable<PeopleRecord> & { isOption?: false })
  | (Pressable<Option<PeopleRecord>> & { isOption: true })

type PeopleItemProps = Shown &
  SimpleLook &
  RowLook &
  Omit<PeopleItemFace, 'record' | 'onClick'> & {
    /** For lines, cards and fields; without it the item is a row of a list. */
    isSimple?: boolean
  }

const bindClick = <Model,>({ model, onClick }: Pressable<Model>): PeopleItemFace['onClick'] =>
  onClick && ((event) => onClick(event, model))

const open = (shown: Shown) =>
  shown.isOption
    ? { record: shown.model?.value, onClick: bindClick(shown) }
    : { record: shown.model, onClick: bindClick(shown) }

/** Shows a person, a team or an organization that the screen holds already. */
export function PeopleItem(props: PeopleItemProps) {
  const { className, isSelected, nullLabel, isSimple, mark, onContextMenu } = props
  const face = { className, isSelected, nullLabel, ...open(props) }
  if (!isSimple) return <PeopleItemView {...face} mark={mark} onContextMenu={onContextMenu} />
  const { showName, rtl, avatarImageWidth } = props
  return (
    <PeopleItemViewSimple
      {...face}
      showName={showName}
      rtl={rtl}
      avatarImageWidth={avatarImageWidth}
    />
  )
}
