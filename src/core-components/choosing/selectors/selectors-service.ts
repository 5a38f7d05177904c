import type angular from 'angular'
import { getCurrentOrganization } from '~/core-utilities/current-organization'
import { getAsString, getCollection, getId, getLink, type RecordLink } from '~/core-utilities/links'
import type { PermissionsService } from '~/core-utilities/permissions'
import { injectable } from '~/platform/services'
import type { LegacyModalOptions } from '~/state/modals/legacy/modal-service'

/** A feature that owns what is picked registers its dialog under one of the names below. */
export type PickerDialog = Pick<LegacyModalOptions, 'template' | 'controller'>

export interface PickerExclusions {
  nonUsers?: boolean
  teams?: boolean
}

export interface PersonnelSelection {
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
export interface SelectorsService {
  selectPersonnel(
    currentValue?: unknown,
    currentFilter?: string | null,
    nullLabel?: string | null,
    exclusions?: PickerExclusions,
  ): angular.IPromise<unknown>
  /** Offers only the people of a private item. */
  selectPersonnelForTarget(target: object, currentValue?: unknown): angular.IPromise<unknown>
  /** The same pickers for the component layer, with the choice as a plain record. */
  selectPersonnelRedux(selection: PersonnelSelection): angular.IPromise<PickedPerson>
  selectForm(): angular.IPromise<unknown>
}

/** What the picker of the component layer offers. */
export interface OfferedPeople {
  /** The id of their organization. */
  parentId: string
  selected?: { id: string } | null
  filterOptions: { includeTeams: boolean; includeNonUsers: boolean }
  useSimple?: boolean
}

interface Pickers {
  /** Gives a record of the server's lists. */
  selectPeople(offered: OfferedPeople): angular.IPromise<unknown>
  personnelPicker: PickerDialog
  privatePersonnelPicker: PickerDialog
  formPicker: PickerDialog
}

type PickerName = Exclude<keyof Pickers, 'selectPeople'>

declare module '~/platform/services' {
  interface Services extends Pickers {
    selectorsService: SelectorsService
  }
}

const ORGANIZATIONS = 'organizations'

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

export const buildSelectorsService = injectable(
  ['$injector', '$modal', '$q'],
  ($injector, $modal, $q): SelectorsService => {
    const open = (name: PickerName, locals: object) =>
      $injector.has(name)
        ? $modal.show({
            ...$injector.get<PickerDialog>(name),
            animation: 'slide-in-right',
            locals: { currentValue: null, currentFilter: null, ...locals },
          })
        : $q.reject(new Error(`No feature has registered "${name}"`))

    const pickFromOrganization = (locals: object) =>
      open('personnelPicker', { nullLabel: null, exclusions: null, overrideOrg: null, ...locals })
    const pickFromMembers = (locals: { target: object; [name: string]: unknown }) =>
      open('privatePersonnelPicker', { nullLabel: null, exclusions: null, ...locals })

    const offerOrganization = ({
      selected,
      exclusions,
      useSimple,
      overrideOrg: parentId = getId(getCurrentOrganization()) ?? '',
    }: PersonnelSelection) =>
      parentId && $injector.has('selectPeople')
        ? $injector.get('selectPeople')({
            parentId,
            selected,
            useSimple,
            filterOptions: {
              includeTeams: !exclusions?.teams,
              includeNonUsers: !exclusions?.nonUsers,
            },
          })
        : $q.reject(new Error('There are no people to choose from'))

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
      selectPersonnel: (currentValue, currentFilter, nullLabel, exclusions) =>
        pickFromOrganization({ currentValue, currentFilter, nullLabel, exclusions }),
      selectPersonnelForTarget: (target, currentValue) => pickFromMembers({ target, currentValue }),
      selectPersonnelRedux: ({ target, ...selection }) =>
        findPermissionTarget(target)
          .then(
            (owner): angular.IPromise<unknown> =>
              owner && getCollection(owner) !== ORGANIZATIONS
                ? pickFromMembers({
                    target: owner,
                    currentValue: selection.selected,
                    exclusions: selection.exclusions,
                  })
                : offerOrganization(selection),
          )
          .then((person) => (person ? toPickedPerson(person) : $q.reject(null))),
      selectForm: () => open('formPicker', {}),
    }
  },
)
