import type angular from 'angular'
import { getCurrentOrganization } from '~/core-utilities/current-organization'
import {
  getAsLink,
  getAsString,
  getCollection,
  getId,
  getLink,
  type RecordLink,
} from '~/core-utilities/links'
import type { PermissionsService } from '~/core-utilities/permissions'
import { getDomainInstance } from '~/domain/redux-utils'
import type { MessageKey } from '~/i18n/en'
import { injectable } from '~/platform/services'
import type { LegacyModalOptions } from '~/state/modals/legacy/modal-service'

/** A feature that owns what is picked registers its dialog under one of the names below. */
type PickerDialog = Pick<LegacyModalOptions, 'template' | 'controller' | 'controllerAs'>

interface PickerExclusions {
  nonUsers?: boolean
  teams?: boolean
}

interface PersonnelSelection {
  selected?: { id: string } | null
  exclusions?: PickerExclusions
  /** Offers them in small rows. */
  useSimple?: boolean
  /** The item whose people are offered; without one, the organization's. */
  target?: RecordLink
  /** The id of another organization than the present one. */
  overrideOrg?: string
}

export interface PickedPerson {
  id: string | null | undefined
  collection: string | null | undefined
  name: string | null
  /** The person that a member's profile stands for. */
  aliasFor: RecordLink | null
}

/** Each promise gives what was chosen, and rejects when the picker is closed without a choice. */
interface SelectorsService {
  /** Null stands for nobody, who can be chosen here too. */
  selectPersonnel(
    currentValue?: unknown,
    currentFilter?: string | null,
    nullLabel?: string | null,
    exclusions?: PickerExclusions,
  ): angular.IPromise<unknown>
  /** Offers only the people of a private item. */
  selectPersonnelForTarget(target: object, currentValue?: unknown): angular.IPromise<unknown>
  /** The same picker for the component layer, with the choice as a plain record. */
  selectPersonnelRedux(selection: PersonnelSelection): angular.IPromise<PickedPerson>
  selectForm(): angular.IPromise<unknown>
}

/** Whom the picker of people offers. */
interface OfferedPeople {
  /** The id of their organization. */
  parentId: string
  /** The private item whose people they are. */
  target?: Partial<RecordLink> | null
  selected?: { id: string } | null
  filter?: string
  nullable?: boolean
  nullLabel?: string
  filterOptions?: { includeTeams: boolean; includeNonUsers: boolean }
  useSimple?: boolean
}

declare module '~/platform/services' {
  interface Services {
    selectorsService: SelectorsService
    /** Gives the chosen record, and rejects with null when it is nobody. */
    selectPeople(offered: OfferedPeople): angular.IPromise<unknown>
    formPicker: PickerDialog
  }
}

const ORGANIZATIONS = 'organizations'
const UNASSIGNED: MessageKey = 'tasks.properties.assignedTo.null.message'

const FIND_TARGET = {
  projects: 'getTargetForProjectId',
  tasks: 'getTargetForTaskId',
  'asset-tasks': 'getTargetForAssetTaskId',
} as const satisfies Record<string, keyof PermissionsService>

const toPickedPerson = (person: unknown): PickedPerson => ({
  id: getId(person),
  collection: getCollection(person),
  name: getAsString(person),
  aliasFor: getLink(person, 'aliasFor'),
})

const toFilterOptions = (exclusions?: PickerExclusions) => ({
  includeTeams: !exclusions?.teams,
  includeNonUsers: !exclusions?.nonUsers,
})

export const buildSelectorsService = injectable(
  ['$injector', '$modal', '$q'],
  ($injector, $modal, $q): SelectorsService => {
    const selectPeople = (offered: Partial<OfferedPeople>) => {
      const parentId = offered.parentId ?? getId(getCurrentOrganization())
      return parentId && $injector.has('selectPeople')
        ? $injector.get('selectPeople')({ ...offered, parentId })
        : $q.reject(new Error('There are no people to choose from'))
    }

    /** For legacy screens, which work with entity instances. */
    const selectInstance = ({
      currentValue,
      ...offered
    }: Partial<OfferedPeople> & { currentValue: unknown }) => {
      const id = getId(currentValue)
      return selectPeople({ ...offered, selected: id ? { id } : null, nullable: true }).then(
        getDomainInstance,
        (reason) => (reason === null ? null : $q.reject(reason)),
      )
    }

    /** The record whose people may see the item. */
    const findPermissionTarget = ({
      id,
      collection,
    }: Partial<RecordLink> = {}): angular.IPromise<object | null> => {
      const find = FIND_TARGET[collection as keyof typeof FIND_TARGET]
      if (!id || !find) return $q.resolve(null)
      return $injector.get<PermissionsService>('$permissions')[find](id)
    }

    return {
      selectPersonnel: (currentValue, filter, nullLabel, exclusions) =>
        selectInstance({
          currentValue,
          filter: filter ?? undefined,
          nullLabel: nullLabel ?? UNASSIGNED,
          filterOptions: toFilterOptions(exclusions),
        }),
      selectPersonnelForTarget: (target, currentValue) =>
        selectInstance({ target: getAsLink(target), currentValue, nullLabel: UNASSIGNED }),
      selectPersonnelRedux: ({ target, exclusions, overrideOrg, ...look }) =>
        findPermissionTarget(target)
          .then((owner) =>
            selectPeople({
              ...look,
              parentId: overrideOrg,
              target: getCollection(owner) === ORGANIZATIONS ? null : getAsLink(owner),
              filterOptions: toFilterOptions(exclusions),
            }),
          )
          .then((person) => (person ? toPickedPerson(person) : $q.reject(null))),
      selectForm: () =>
        $injector.has('formPicker')
          ? $modal.show({
              ...$injector.get('formPicker'),
              animation: 'slide-in-right',
              locals: { currentValue: null, currentFilter: null },
            })
          : $q.reject(new Error('No feature has registered "formPicker"')),
    }
  },
)
