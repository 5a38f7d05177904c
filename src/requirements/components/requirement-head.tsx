import type { MouseEvent, ReactNode } from 'react'
import { CommentIndicator } from '~/comments/components/comment-indicator'
import { Description, DetailPanel } from '~/core-components/page/details'
import { I18nComponent, I18nMessage } from '~/core-utilities/i18n'
import { isFileRequirement, type RequirementRecord } from '~/requirements/requirement-record'
import { StatelessStatusSelector, statusOf } from '~/tasks/components/status/status-selector'
import { WrongFileCount } from './wrong-file-count'

interface RequirementHeadProps {
  className: string
  requirement?: RequirementRecord | null
  onClickEdit(event: MouseEvent): void
  actions?: ReactNode
  children?: ReactNode
}

const RequirementChat = I18nComponent(
  ({ requirement, title }: Pick<RequirementHeadProps, 'requirement'> & { title: string }) => (
    <CommentIndicator
      chatId={requirement?.id}
      collection={requirement?.collection ?? ''}
      title={title}
      displayTitle
    />
  ),
  [{ prop: 'title', code: 'requirements.views.chat.title' }],
)

/** What a requirement is and where it stands, above what was handed in for it. */
export const RequirementHead = ({
  className,
  requirement,
  onClickEdit,
  actions,
  children,
}: RequirementHeadProps) => (
  <DetailPanel
    className={className}
    name={requirement?.name}
    status={
      <>
        <span>
          <I18nMessage message="status.label" />:
        </span>
        {requirement && <StatelessStatusSelector {...statusOf(requirement)} hideIcon />}
        <RequirementChat requirement={requirement} />
        {requirement && isFileRequirement(requirement) && (
          <WrongFileCount requirement={requirement} />
        )}
      </>
    }
    onClickEdit={onClickEdit}
    editLabel={<I18nMessage message="default.button.edit.label" />}
    actions={actions}
  >
    {requirement?.description && (
      <Description label="Description">{requirement.description}</Description>
    )}
    {children}
  </DetailPanel>
)
