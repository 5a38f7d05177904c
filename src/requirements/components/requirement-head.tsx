import type { MouseEvent, ReactNode } from 'react'
import { AssetPlace } from '~/assets/components/asset-place'
import { AwaitedHead, Description, DetailPanel } from '~/core-components/page/details'
import { I18nMessage } from '~/core-utilities/i18n'
import {
  isAssetCollection,
  isFileRequirement,
  type RequirementRecord,
} from '~/requirements/requirement-record'
import { StatusAndChat } from '~/tasks/components/status/status-and-chat'
import { WrongFileCount } from './wrong-file-count'

interface RequirementHeadProps {
  className: string
  /** None until it is loaded. */
  requirement?: RequirementRecord | null
  onClickEdit(event: MouseEvent): void
  actions?: ReactNode
  children?: ReactNode
}

/** What a requirement is and where it stands, above what was handed in for it. */
export const RequirementHead = ({
  className,
  requirement,
  onClickEdit,
  actions,
  children,
}: RequirementHeadProps) => {
  if (!requirement) return <AwaitedHead />
  return (
    <DetailPanel
      className={className}
      name={requirement.name}
      place={isAssetCollection(requirement.collection) && <AssetPlace />}
      status={
        <>
          <StatusAndChat record={requirement} chatTitle="requirements.views.chat.title" />
          {isFileRequirement(requirement) && <WrongFileCount requirement={requirement} />}
        </>
      }
      onClickEdit={onClickEdit}
      editLabel={<I18nMessage message="default.button.edit.label" />}
      actions={actions}
    >
      {requirement.description && (
        <Description label="Description">{requirement.description}</Description>
      )}
      {children}
    </DetailPanel>
  )
}
