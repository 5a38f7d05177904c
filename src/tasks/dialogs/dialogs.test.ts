/*
 * Drives the dialogs for planning and for creating a task without a browser, and checks how
 * minutes are put into words. The controllers are built by hand from mocks, and their watchers end
 * up in one shared list that a test runs itself by calling digest. Writing to the task plays a
 * colleague or the server, writing to the dialog plays the member, so the order of these writes
 * and of the digests between them is what the tests on conflicts turn on.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { injector } from '~/domain/redux-utils'
import { TaskType } from '~/tasks/task-type'
import type { ScheduleModalMode, SchedulePermissions } from './schedule-dialog'
import { TaskScheduleDialogController } from './schedule-dialog-controller'
import { describeDuration } from './task-duration'
import { TasksCreateController } from './tasks-create-controller'

const hide = vi.fn()
const cancel = vi.fn()
const isOnTop = vi.fn()
const showI18nMessage = vi.fn()
const notificationErrorHandler = vi.fn()
const selectPersonnel = vi.fn()
/**
 * Plain functions and no mocks, so the reset before each test leaves their answers in place.
 */
const $permissions = {
  getTargetForTask: async () => ({ id: 'o1', collection: 'organizations' }),
  getTargetForProject: async () => ({ id: 'o1', collection: 'organizations' }),
}
const ann = { $id: 'ann', $class: { COLLECTION: 'personnel' } }

/**
 * Pairs of what a watcher reads and what it does with the value, in the order in which the
 * controllers registered them.
 */
const watched: [() => unknown, (value: unknown) => void][] = []
/**
 * Applies changes at once instead of in a later digest, and ignores events and subscriptions, so a
 * test has no timing to wait for but its own promises.
 */
const $scope = {
  $on: () => {},
  $applyAsync: (change: () => void) => change(),
  $watch: (read: () => unknown, react: (value: unknown) => void) => watched.push([read, react]),
  $subscribeOnScope: () => {},
}
/**
 * Simpler than the digest of AngularJS: one pass, in which each watcher reacts whether or not its
 * value has changed.
 */
const digest = () => {
  for (const [read, react] of watched) react(read())
}

beforeEach(() => {
  vi.resetAllMocks()
  // Has to follow the reset, which would take this answer away again. By default no other dialog
  // covers the one under test.
  isOnTop.mockReturnValue(true)
  // Without this, the watchers of dialogs from earlier tests would run in the next digest too.
  watched.length = 0
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue()
  // Answers with the native Promise whatever service is asked for, so the tests can await what the
  // code makes with it.
  injector({ get: () => Promise } as never)
})

describe('TaskScheduleDialogController', () => {
  const updateSchedule = vi.fn()
  const overrideSchedule = vi.fn()
  const link = { id: 'ann', collection: 'personnel' }
  const due = new Date(2026, 2, 5, 18)

  const settleConflicts = vi.fn()

  // A pending task as the server has it: the original value is 60 like the duration, so setting 90
  // counts as a change. There is no assignedTo, only a link to the person, as for somebody whose
  // record has not been read.
  const buildTask = (fields: object = {}) => ({
    $id: 't1',
    $class: { COLLECTION: 'tasks', $$services: { connection: { online: false } } },
    $getOriginalValue: () => 60,
    $getLink: (field: string) => (field === 'assignedTo' ? link : { id: null, collection: null }),
    $getDomainLink: async () => null,
    $isGone: () => false,
    $revert: () => {},
    status: 'pending',
    scheduled: due,
    useTime: true,
    duration: 60,
    updateSchedule,
    overrideSchedule,
    ...fields,
  })

  // Both rights are there unless a test passes others; an empty object means none. The mocks
  // follow the order of the constructor's parameters.
  const open = (
    task: object,
    permissions: SchedulePermissions = { canEditSchedule: true, canOverrideSchedule: true },
    mode: ScheduleModalMode = 'local',
  ) =>
    new TaskScheduleDialogController(
      $scope as never,
      () => {},
      { hide, cancel, isOnTop } as never,
      $permissions as never,
      { selectPersonnel } as never,
      {} as never,
      {} as never,
      { notificationErrorHandler } as never,
      settleConflicts,
      task as never,
      permissions,
      mode,
    )

  it('saves copies of the dates, whoever does the task having been read or not', async () => {
    const task = buildTask()
    const dialog = open(task)
    // Changes the dialog's date in place. If it were the same object as the task's, due would read
    // 9 o'clock below instead of 18.
    dialog.assignment.scheduled?.setHours(9)
    expect([dialog.assignee, due.getHours()]).toEqual([null, 18])
    await dialog.save()
    const [schedule] = updateSchedule.mock.calls[0] ?? []
    // The duration is 60 as before, so it is not among the fields. Note that toEqual passes over
    // keys whose value is undefined.
    expect(schedule).toEqual({
      scheduled: new Date(2026, 2, 5, 9),
      useTime: true,
      assignedTo: link,
    })
    expect(hide).toHaveBeenCalledExactlyOnceWith(task)
  })

  it('sends the duration only when it was changed, and once for two presses', async () => {
    const task = buildTask()
    const dialog = open(task)
    task.duration = 90
    // The second press comes while the first save is still under way, and must not lead to a
    // second request.
    await Promise.all([dialog.save(), dialog.save()])
    expect(updateSchedule).toHaveBeenCalledExactlyOnceWith(
      expect.objectContaining({ duration: 90 }),
    )
  })

  it('stays with what was entered when that cannot be saved', async () => {
    const code = 'default.error.offline.message'
    updateSchedule.mockRejectedValue({ code })
    const dialog = open(buildTask())
    dialog.assignment.useTime = false
    // The error goes two ways: to the notification, and on to whoever called save. The dialog
    // stays open with the entry in it.
    await expect(dialog.save()).rejects.toEqual({ code })
    expect(notificationErrorHandler).toHaveBeenCalledExactlyOnceWith({ code })
    expect(cancel).not.toHaveBeenCalled()
  })

  it.each([
    ['closes without a word', undefined, 1, 0],
    ['stays, and says that nothing has changed, when there is a reason', 'Rain', 0, 1],
  ])('without a change %s', async (_name, comment, closed, told) => {
    // The server gives the same answer in both rows; the comment alone decides. Without one the
    // dialog is cancelled and nobody is told, with 'Rain' it stays and one message is shown. The
    // promise rejects either way.
    updateSchedule.mockRejectedValue({ code: 'tasks.schedule.change.error.same.message' })
    const dialog = open(buildTask())
    dialog.assignment.comment = comment
    await expect(dialog.save()).rejects.toBeDefined()
    expect(cancel).toHaveBeenCalledTimes(closed)
    expect(notificationErrorHandler).toHaveBeenCalledTimes(told)
  })

  it('leaves to colleagues what they have planned meanwhile, and shows it', async () => {
    const task = buildTask()
    const dialog = open(task)
    // Only the person is the member's choice here. The date and the time flag are untouched, so
    // the colleague's values may replace them without a question.
    dialog.onPersonSelect({ id: 'bo', collection: 'personnel' })
    const later = new Date(2026, 2, 9, 12)
    task.scheduled = later
    digest()
    expect(dialog.assignment.scheduled).toEqual(later)
    // No digest follows this one, so the save itself has to pick up the new value too.
    task.useTime = false
    await dialog.save()
    expect(updateSchedule).toHaveBeenCalledExactlyOnceWith({
      scheduled: later,
      useTime: false,
      assignedTo: { id: 'bo', collection: 'personnel' },
    })
    expect(settleConflicts).not.toHaveBeenCalled()
  })

  it('takes nothing for a colleague’s that the member has sent, though no reply came', async () => {
    const task = buildTask()
    const dialog = open(task)
    // This is what the first attempt sends: March 7 at 18:00 without a time of day, and 90
    // minutes. The dialog has to remember it although the request fails.
    Object.assign(dialog.assignment, { scheduled: new Date(2026, 2, 7, 18), useTime: false })
    task.duration = 90
    updateSchedule.mockRejectedValueOnce(new Error('no reply'))
    await expect(dialog.save()).rejects.toThrow('no reply')
    // The server has taken it, and keeps a day by its noon.
    const stored = { scheduled: new Date(2026, 2, 7, 12), useTime: false }
    // The stored noon differs from the 18:00 that was sent, yet it is the same day and no time is
    // used, so it counts as the member's own. With 90 as the new original value, 120 is a change
    // once more.
    Object.assign(task, stored, { $getOriginalValue: () => 90, duration: 120 })
    dialog.assignment.scheduled = new Date(2026, 2, 9, 18)
    await dialog.save()
    expect(settleConflicts).not.toHaveBeenCalled()
    expect(updateSchedule).toHaveBeenLastCalledWith(
      expect.objectContaining({ scheduled: new Date(2026, 2, 9, 18), duration: 120 }),
    )
  })

  it('says that the task was deleted, and goes on showing what was planned', async () => {
    const task = buildTask({ toString: () => 'Wire' })
    const dialog = open(task)
    digest()
    dialog.assignment.comment = 'Rain'
    // A deleted record loses its date and its text. The digest after this must not carry either
    // loss into the dialog, which still shows the date and the name 'Wire'.
    Object.assign(task, { scheduled: null, toString: () => '', $isGone: () => true })
    digest()
    expect(dialog.assignment).toMatchObject({ scheduled: due, comment: 'Rain' })
    expect(dialog.name).toBe('Wire')
    await expect(dialog.save()).rejects.toBeDefined()
    expect(notificationErrorHandler).toHaveBeenCalledExactlyOnceWith({
      code: 'failure.gone.message',
    })
    expect(updateSchedule).not.toHaveBeenCalled()
  })

  // Each row has the side that the member picks and the hour that is sent for it. When the
  // question is closed without an answer, the save rejects and nothing is sent.
  it.each([
    ['mine', 9],
    ['theirs', 7],
    [undefined, null],
  ] as const)('has the member choose between two dates: %s', async (side, hour) => {
    settleConflicts.mockResolvedValue(side && [side])
    const task = buildTask()
    const dialog = open(task)
    // The dialog opened with 18:00. The member now has 9:00 and the task 7:00, so both sides have
    // moved away from the start, and to different values.
    dialog.assignment.scheduled = new Date(2026, 2, 5, 9)
    dialog.assignment.comment = 'Rain'
    task.scheduled = new Date(2026, 2, 5, 7)
    task.duration = 90
    const saved = dialog.save()
    await (side ? saved : expect(saved).rejects.toThrow('goes on editing'))
    // Only the date is asked about. The duration of 90 is a change by the member alone, since its
    // original value is still 60.
    expect(settleConflicts.mock.calls).toEqual([
      [
        [
          {
            label: 'tasks.schedule.duedate.label',
            mine: 'Mar 5, 2026 9:00 AM',
            theirs: 'Mar 5, 2026 7:00 AM',
          },
        ],
      ],
    ])
    const hours = updateSchedule.mock.calls.map(([{ scheduled }]) => scheduled.getHours())
    expect(hours).toEqual(hour === null ? [] : [hour])
  })

  it('asks about a person whom a colleague chose while others were offered here', async () => {
    const task = buildTask()
    const dialog = open(task)
    // The colleague's choice arrives while the selector is open, and the digest runs before the
    // member's own pick comes back. The dialog may not treat that pick as made with knowledge of
    // the other.
    selectPersonnel.mockImplementation(async () => {
      Object.assign(task, { $getLink: () => ({ id: 'bo', collection: 'personnel' }) })
      digest()
      return { id: 'cy', collection: 'personnel' }
    })
    await dialog.selectPersonnel()
    // After the reset the mock settles nothing and gives undefined, which reads as closing the
    // question.
    await expect(dialog.save()).rejects.toThrow('goes on editing')
    expect(settleConflicts).toHaveBeenCalledOnce()
  })

  it('asks about a day that a colleague chose while another was picked here', async () => {
    const task = buildTask()
    const dialog = open(task)
    // While something covers this dialog, a new value from the task still leads to a question.
    // With the dialog on top, as in the test about colleagues above, the same change is taken over
    // quietly.
    isOnTop.mockReturnValue(false)
    task.scheduled = new Date(2026, 2, 9, 12)
    digest()
    dialog.assignment.scheduled = new Date(2026, 2, 7, 12)
    isOnTop.mockReturnValue(true)
    digest()
    await expect(dialog.save()).rejects.toThrow('goes on editing')
    expect(settleConflicts).toHaveBeenCalledOnce()
  })

  it('settles one part of the plan without another', async () => {
    // One answer for each part in dispute. The middle one belongs to the duration, where the
    // member's 90 is kept over the colleague's 120; the date and the person both go to the
    // colleague.
    settleConflicts.mockResolvedValue(['theirs', 'mine', 'theirs'])
    const task = buildTask()
    const dialog = open(task)
    Object.assign(dialog.assignment, { scheduled: null, assignedTo: null })
    task.duration = 90
    const later = new Date(2026, 2, 9, 7)
    const bo = { id: 'bo', collection: 'personnel', $class: { COLLECTION: 'personnel' } }
    const $getLink = () => bo
    Object.assign(task, { scheduled: later, $getLink, $getOriginalValue: () => 120 })
    await dialog.save()
    expect(updateSchedule).toHaveBeenCalledExactlyOnceWith(
      expect.objectContaining({ scheduled: later, assignedTo: bo, duration: 90 }),
    )
  })

  it('shows before the tap what cannot be changed', async () => {
    const submitted = { status: 'submitted', submittedOn: new Date(2026, 2, 4) }
    // In order: a pending task with both rights, one with no rights, a submitted one with both,
    // and a submitted one without the right to override. Only the third offers the button, as it
    // is locked but may be corrected.
    const states = [
      open(buildTask()),
      open(buildTask(), {}),
      open(buildTask(submitted)),
      open(buildTask(submitted), { canEditSchedule: true }),
    ].map((dialog) => [dialog.readOnly, dialog.showManageButton()])
    const locked = 'read-only-scroll-panel'
    expect(states).toEqual([
      ['', false],
      [locked, false],
      [locked, true],
      [locked, false],
    ])
    // A locked plan must not even open the selection of people.
    await open(buildTask(), {}).selectPersonnel()
    expect(selectPersonnel).not.toHaveBeenCalled()
  })

  it('corrects a submission in manage mode, which keeps the person as it is', async () => {
    const submittedOn = new Date(2026, 2, 4)
    // Undefined lets the default rights apply, so the submitted task can be switched to manage
    // mode.
    const dialog = open(
      buildTask({ status: 'submitted', submittedOn, assignedTo: ann }),
      undefined,
      'foreign',
    )
    dialog.assignment.comment = 'gone with the switch'
    dialog.toggleManage()
    await dialog.selectPersonnel()
    expect([dialog.readOnly, dialog.assignee]).toEqual(['', ann])
    expect(selectPersonnel).not.toHaveBeenCalled()
    // Manage mode saves through the other method, with the date of submission and without the
    // person. The comment typed before the switch is not sent either.
    await dialog.save()
    expect(overrideSchedule).toHaveBeenCalledExactlyOnceWith({
      scheduled: due,
      useTime: true,
      submittedOn,
    })
  })
})

describe('TasksCreateController', () => {
  const create = vi.fn()
  const $getLink = vi.fn((): { id: string | null } => ({ id: null }))
  // One object serves as the new task in all tests below, so whatever a test writes to it is still
  // there for the next one unless it is put back.
  const model = { $validate: vi.fn(), $errors: ['name'], $setLink: vi.fn(), $getLink, create }

  const open = (taskType: TaskType, milestone: object | null = null) => {
    // The factory copies the given fields onto the shared model, which lets a test see what the
    // dialog has set. The same class fills both places for a domain.
    const Class = { $factory: { create: (fields: object) => Object.assign(model, fields) } }
    const dialog = new TasksCreateController(
      $scope as never,
      { hide, cancel } as never,
      { showI18nMessage } as never,
      { text: () => 'task' } as never,
      { getState: () => ({ model: {} }) } as never,
      $permissions as never,
      { selectPersonnel } as never,
      Class as never,
      Class as never,
      milestone,
      { taskType, modelDomain: 'TaskDomain' },
      { id: 'p1', collection: 'projects' },
    )
    return dialog
  }

  // Runs after the outer hook, whose reset has just removed the answer of $validate. It also puts
  // back the two fields that the tests change.
  beforeEach(() => {
    Object.assign(model, { isPrivate: false, assignedTo: null })
    model.$validate.mockReturnValue(true)
  })

  // Each row has the task type, what the member ticks, and the options that create receives. A
  // project task sends none, and a template sends its defaults. For an asset task, addToExisting
  // was ticked but goes out as false, because addToProject is off.
  it.each([
    [TaskType.PROJECT, {}, {}],
    [
      TaskType.TEMPLATE,
      {},
      { showProjectAssetTaskOptions: true, addToExisting: true, excludeComplete: false },
    ],
    // The second question is hidden again, and so is its answer.
    [
      TaskType.ASSET,
      { addToProject: false, addToExisting: true },
      {
        showProjectAssetTaskOptions: true,
        showAssetTaskOptions: true,
        addToProject: false,
        addToExisting: false,
      },
    ],
  ])('sends with a task of kind %i, after %o, the options %o', async (taskType, ticks, options) => {
    const dialog = open(taskType)
    Object.assign(dialog.options, ticks)
    const made = { $id: 't9' }
    create.mockResolvedValue(made)
    await dialog.save()
    expect(create).toHaveBeenCalledExactlyOnceWith(options)
    expect(hide).toHaveBeenCalledExactlyOnceWith(made)
  })

  it('lets nobody do a private task, also when it is made public again', async () => {
    const dialog = open(TaskType.PROJECT)
    selectPersonnel.mockResolvedValue(ann)
    await dialog.selectPersonnel()
    expect(dialog.model.assignedTo).toBe(ann)
    // A rejection with null is a selector closed without a choice, which leaves the earlier person
    // in place.
    selectPersonnel.mockRejectedValue(null)
    await dialog.selectPersonnel()
    expect(dialog.model.assignedTo).toBe(ann)
    // The digest in between is what removes the person. Were the flag set and taken back without
    // it, the watcher would see no private task at all.
    dialog.model.isPrivate = true
    digest()
    dialog.model.isPrivate = false
    digest()
    expect(dialog.model.assignedTo).toBeNull()
  })

  it('says so when whoever was chosen has gone, and sends nobody', async () => {
    const dialog = open(TaskType.PROJECT)
    const $isGone = vi.fn(() => false)
    const crew = { $id: 'north', $isGone, toString: () => 'North crew' }
    selectPersonnel.mockResolvedValue(crew)
    await dialog.selectPersonnel()
    digest()
    const setAssignee = vi.fn()
    // An accessor in place of the field: the person reads as null, and each attempt to write is
    // recorded. This tells a write of null from a value that was null already.
    Object.defineProperty(model, 'assignedTo', {
      get: () => null,
      set: setAssignee,
      configurable: true,
    })
    // The link still names the crew and the crew is not gone, so an unread person alone is no
    // reason to clear the choice.
    $getLink.mockReturnValue({ id: 'north' })
    digest()
    expect(setAssignee).not.toHaveBeenCalled()
    $isGone.mockReturnValue(true)
    digest()
    // The link and the field are put back before the checks, so that a failing one does not leave
    // the accessor on the shared model.
    $getLink.mockReset()
    Object.defineProperty(model, 'assignedTo', { value: null, writable: true })
    expect(setAssignee).toHaveBeenCalledExactlyOnceWith(null)
    expect(showI18nMessage.mock.lastCall?.[0]).toMatchObject({
      messageParams: { names: 'North crew' },
      i18nMessageParams: { reason: 'failure.gone.message' },
    })
  })

  it('keeps what was entered when the task is invalid or refused', async () => {
    const dialog = open(TaskType.PROJECT)
    // Refused once only: the first save ends at the validation with the model's errors, and the
    // second gets as far as create.
    model.$validate.mockReturnValueOnce(false)
    await expect(dialog.save()).rejects.toEqual(['name'])
    expect([create, showI18nMessage].map((it) => it.mock.calls.length)).toEqual([0, 0])
    // The status 401 is shown as a lack of permission, with the text for a task filled in, and
    // still reaches the caller.
    create.mockRejectedValue({ status: 401 })
    await expect(dialog.save()).rejects.toEqual({ status: 401 })
    expect(showI18nMessage).toHaveBeenCalledExactlyOnceWith({
      messageId: 'project.child.create.permission.denied.message',
      messageParams: { child: 'task' },
      type: 'error',
    })
    expect(hide).not.toHaveBeenCalled()
  })

  it('begins with the milestone that it was opened for, if that is one', () => {
    // The id 'misc' does not count as a milestone to begin with, though its collection is the same
    // as that of 'm1'.
    open(TaskType.PROJECT, { id: 'misc', collection: 'milestones' })
    expect(model.$setLink).not.toHaveBeenCalled()
    open(TaskType.PROJECT, { id: 'm1', collection: 'milestones' })
    expect(model.$setLink).toHaveBeenCalledExactlyOnceWith('milestone', {
      id: 'm1',
      collection: 'milestones',
    })
  })
})

// Whole units are named by the largest that fits: 420 / 60 gives 7 hours, and 2880 / 60 gives 48
// hours, hence 2 days. A single hour reads without the plural, and no duration gives null and no
// text.
it.each([
  [420, '7 hours'],
  [60, '1 hour'],
  [45, '45 minutes'],
  [2880, '2 days'],
  [null, null],
])('%s minutes read %s', (minutes, text) => expect(describeDuration(minutes)).toBe(text))
