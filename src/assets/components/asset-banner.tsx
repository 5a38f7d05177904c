/*
 * Draws the head of an asset page: a heading, the identifier under it where it says something
 * more, and an edit button.
 */
import type { MouseEvent } from 'react'
import { Button } from '~/core-components/buttons/button'
import { AwaitedHead } from '~/core-components/page/details'
import { I18nMessage } from '~/core-utilities/i18n'
import './asset-banner.css'

interface AssetViewBannerProps {
  asset?: { name?: string; identifier?: string } | null
  /** The button is there where it has a handler. */
  onClickEdit?(event: MouseEvent): unknown
}

/** What the asset of a page is called. */
export function AssetViewBanner({ asset, onClickEdit }: AssetViewBannerProps) {
  // Both null and undefined give the placeholder head, so the fields can be read freely below.
  if (!asset) return <AwaitedHead />
  const { name, identifier } = asset
  // Without a name the identifier moves up: with only "M-1" the heading is "M-1" and the line
  // below is dropped.
  const heading = name ?? identifier
  return (
    <section className="detail AssetViewBanner">
      <div>
        <h2 className="detail-name">{heading}</h2>
        {identifier && identifier !== heading && <p className="item-line">{identifier}</p>}
      </div>
      {onClickEdit && (
        <Button
          className="button button-clear button-small"
          label={<I18nMessage message="default.button.edit.label" />}
          onClick={onClickEdit}
        />
      )}
    </section>
  )
}
