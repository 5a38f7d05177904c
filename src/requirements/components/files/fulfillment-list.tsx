/*
 * Draws one list with two kinds of cards: first the stored fulfillments, then the uploads, each in
 * the order of its own array. The wrapper at the end translates one combined set of messages, and
 * the view hands each card just the texts that it asks for. The click handlers pass straight
 * through to the cards, while the id of the opening file is turned into a flag for each
 * fulfillment.
 */
import type { ViewMode } from '~/core-components/enums'
import { List } from '~/core-components/lists/list'
import { pictureOf } from '~/core-components/marks/icons/picture-of'
import { isPhoneBuild } from '~/core-utilities/build-target'
import { getMessagesFromProps, I18nComponent } from '~/core-utilities/i18n'
import { getItemClass } from '~/core-utilities/item-class'
import type { PendingUploadRecord } from '~/files/uploads/pending-upload'
import type { FulfillmentRecord, RequirementRecord } from '~/requirements/requirement-record'
import type { ListItem } from '~/state/lists/list-state'
import { FileFulfillmentItem } from './fulfillment-item'
import { FileFulfillmentPendingItem } from './pending-item'

/**
 * Chosen once, when the module loads. The same condition picks the picture and both texts, so they
 * can't disagree about the device.
 */
const placeholder = isPhoneBuild()
  ? ({
      picture: pictureOf('Camera'),
      title: 'requirements.files.view.mobile.placeholder.title',
      label: 'requirements.files.view.mobile.placeholder.label',
    } as const)
  : ({
      picture: pictureOf('Upload'),
      title: 'requirements.files.view.browser.placeholder.title',
      label: 'requirements.files.view.browser.placeholder.label',
    } as const)

/**
 * The cards' own messages are spread in, so a text added to a card is translated without a change
 * here. A `prop` must be unique across the three sources, as all texts arrive in one props object.
 */
const messages = [
  { prop: 'placeholderTitle', code: placeholder.title },
  { prop: 'placeholderLabel', code: placeholder.label },
  ...FileFulfillmentItem.messages,
  ...FileFulfillmentPendingItem.messages,
] as const

type Texts = Record<(typeof messages)[number]['prop'], string>
type FulfillmentProps = Parameters<typeof FileFulfillmentItem>[0]
type PendingProps = Parameters<typeof FileFulfillmentPendingItem>[0]

export interface FileFulfillmentListProps {
  list: readonly ListItem<FulfillmentRecord>[]
  uploading: readonly PendingUploadRecord[]
  requirement?: RequirementRecord | null
  /** Of the file that is being opened. */
  openingFileId?: string | number | null
  mode: ViewMode
  onLoadMore?(): void
  // They stay the same while the list does, or every card would be drawn anew.
  onClickItem: FulfillmentProps['onClick']
  onItemContextMenu: FulfillmentProps['onContextMenu']
  onClickUpload: PendingProps['onClick']
}

/**
 * The first test is needed for cards without a file: with no opening id either, both sides of the
 * comparison would be undefined and each such card would count as opening. The comparison is
 * strict, so 7 does not match '7'.
 */
const isOpening = (openingFileId: unknown, { currentFileAsset }: FulfillmentRecord) =>
  Boolean(openingFileId) && currentFileAsset?.file?.id === openingFileId

/**
 * `texts` gathers what is left once the named props are taken out, which includes the messages of
 * both kinds of card. An upload alone is enough to hold back the placeholder, even if `list` is
 * empty.
 */
const BaseFileFulfillmentListView = ({
  list,
  uploading,
  requirement,
  openingFileId,
  mode,
  onLoadMore,
  onClickItem,
  onItemContextMenu,
  onClickUpload,
  placeholderTitle,
  placeholderLabel,
  ...texts
}: FileFulfillmentListProps & Texts) => {
  // Destructuring null would throw, hence the empty object: the cards then get an empty name, and
  // undefined for `prj` and `ast`.
  const { name = '', prj, ast } = requirement ?? {}
  return (
    <List
      className="FileFulfillmentList"
      transitionGroupClass="gallery"
      mode={mode}
      onLoadMore={onLoadMore}
      showNoData={uploading.length === 0}
      useNoDataImage
      noDataIcon={placeholder.picture}
      noDataTitle={placeholderTitle}
      noDataLabel={placeholderLabel}
    >
      {list.map((fulfillment) => (
        <FileFulfillmentItem
          key={fulfillment.id}
          {...getMessagesFromProps(texts, FileFulfillmentItem.messageProps)}
          className={getItemClass(fulfillment)}
          model={fulfillment}
          name={name}
          prj={prj}
          ast={ast}
          isOpening={isOpening(openingFileId, fulfillment)}
          onClick={onClickItem}
          onContextMenu={onItemContextMenu}
        />
      ))}
      {uploading.map((upload) => (
        <FileFulfillmentPendingItem
          key={upload.key}
          {...getMessagesFromProps(texts, FileFulfillmentPendingItem.messageProps)}
          model={upload}
          onClick={onClickUpload}
        />
      ))}
    </List>
  )
}

/** What was handed in for a requirement, and then what is still on its way. */
export const FileFulfillmentList = I18nComponent(BaseFileFulfillmentListView, messages)
