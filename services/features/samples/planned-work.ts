/** What a task asks for: photos, or a form by its title. */
export interface Asked {
  /**
   * Photos take their file names from it, read back from the stored requirement: the third photo
   * for "Landing place" becomes "Landing place 3.jpg".
   */
  name: string
  /**
   * Has to be a title that `find` knows among the forms. Once it is set, the entry becomes a form
   * requirement, and the photo counts below have no effect.
   */
  form?: string
  description?: string
  /**
   * Counts as 1 when left out. For the tasks of an asset it is also the number of photos that
   * `take` adds: "Turnbuckles, wired" has 3 here and 9 as its most, so it gets 3.
   */
  least?: number
  /**
   * Counts as 1 when left out, whatever `least` says, so an entry with a higher `least` has to
   * give this too. The "Delivery note" photo leaves out both and asks for exactly one.
   */
  most?: number
  /**
   * Stored as `countIsEnforced`, and undefined when left out. The plans set it on two entries that
   * want an exact number, 3 of 3 and 4 of 4.
   */
  isEnforced?: boolean
  /** How many are there. */
  taken?: number
}

/**
 * Serves both a project's own tasks and those of a template. `addTasks` reads the schedule and the
 * status of own tasks alone, so on a template task `due`, `at`, `person`, `team`, `status`, `said`
 * and `ago` would do nothing; there the dates and statuses come from a `Round`. `workOn` also
 * builds small objects of this type to reuse the code for scheduling and for statuses.
 */
export interface PlannedTask {
  /**
   * Required by the type, though `workOn` passes an empty one, because neither scheduling nor
   * setting a status reads it.
   */
  name: string
  /**
   * Created in this order straight after the task and before its status changes, since handing in
   * a task also hands in the requirements that are stored by then.
   */
  asks?: Asked[]
  description?: string
  /** In days from today, with a time such as "7:30" where it matters. */
  due?: number
  /**
   * Counts only together with `due`. With "7:30" the task is scheduled for that local time and
   * `useTime` is true; without it the date is set to noon and `useTime` is false.
   */
  at?: string
  /**
   * A full name as the personnel records spell it. It is looked up when the plan is added, so the
   * person has to exist by then.
   */
  person?: string
  /**
   * Wins over `person` if both are given, because `scheduleOf` spreads it last. The plans give one
   * of them or neither.
   */
  team?: string
  /** Of planned work. */
  minutes?: number
  /**
   * Goes to `tasks/create` as it stands, undefined when left out.
   */
  isPrivate?: boolean
  /**
   * Where the task ends up, not one single write. "approved" and "rejected" first pass through
   * "submitted", while "in_progress" and "cancelled" are set directly. Left out, the task stays as
   * it was created, and `said` and `ago` go unread.
   */
  status?: 'in_progress' | 'submitted' | 'rejected' | 'approved' | 'cancelled'
  /** What the supervisor said to it. */
  said?: string
  /** How many days since that happened. */
  ago?: number
}

/** The tasks of one asset in the order of the template: so many are done, the next is under way. */
export interface Round {
  /**
   * The name of an existing team. All tasks of the round are assigned to it, whatever their
   * status.
   */
  team: string
  /** The first day, from today. */
  start: number
  /**
   * How many tasks from the start of the template are approved; the task at this index, counted
   * from 0, is the next one. With `start` -3 and 5 done out of 8, indexes 0 to 4 are approved,
   * index 5 is in progress and due yesterday (-3 + 2), and the last two are only scheduled, for
   * today. When it equals the number of tasks, as with 6 of 6, nothing is left under way.
   */
  done: number
  /** What was wrong with the last one handed in. */
  rejected?: string
}

/**
 * One project with up to three parts, each of which may be missing and then counts as empty.
 * `addPlans` takes them in a fixed order: own tasks, template, rounds. Rounds come last because
 * they work on the asset tasks found in the store once the template is there.
 */
interface Plan {
  /**
   * Has to equal the name of an existing project; its id goes into all milestones and tasks of the
   * plan.
   */
  project: string
  /** Tasks by milestone; those of the empty name have none. */
  own?: Record<string, PlannedTask[]>
  /**
   * Grouped like `own`, but created as asset-specific. The order carries meaning across the
   * groups: a round gives two tasks to each day and counts its finished ones from the top. A task
   * inserted near the start therefore shifts the days of those after it, and changes which of them
   * are done.
   */
  template?: Record<string, PlannedTask[]>
  /**
   * By the name of the asset, which has to belong to the project already, because the two ids
   * joined together address the asset's place in it. An asset without a round gets no dates, team
   * or status from here; the cabinet project has a template and no rounds at all.
   */
  rounds?: Record<string, Round>
}

/**
 * Days count from the day the plans are added: negative ones lie in the past and 0 is today. `ago`
 * counts the other way, so `due: -12` with `ago: 13` was finished a day early, and `due: -3` with
 * `ago: 2` a day late. Projects, assets, people, teams and forms are referred to by name, so
 * renaming one means changing it here as well. Group names become milestones, and an empty one
 * creates none.
 */
export const PLANS: Plan[] = [
  {
    project: 'Mast strengthening 2026',
    own: {
      'Before the first climb': [
        {
          name: 'Agree access with the landowner at Scar Top',
          description:
            'Marguerite Lowe wants a call the evening before. Gate code changes monthly.',
          person: 'Sana Malik',
          due: -12,
          status: 'approved',
          ago: 13,
        },
        {
          name: 'Load calculation for the new bracing',
          description: 'Signed copy into the project files before any steel is ordered.',
          person: 'Hana Kovář',
          due: -9,
          status: 'approved',
          ago: 10,
        },
        {
          name: 'Rescue plan for three sites',
          asks: [
            {
              name: 'Landing place',
              description: 'With something beside it that shows the size.',
              least: 3,
              most: 3,
              isEnforced: true,
              taken: 3,
            },
          ],
          description: 'One page a site, with the nearest place where a helicopter can land.',
          team: 'Height safety',
          due: -2,
          minutes: 240,
          status: 'rejected',
          said: 'Bowland Knotts still has the old phone number of mountain rescue.',
          ago: 1,
        },
        {
          name: 'Have the transmitters at Ribblehead turned down for the climb',
          asks: [{ name: 'Reading of the field meter', least: 1, most: 4, taken: 2 }],
          person: 'Chen Yu',
          due: 1,
          at: '7:30',
          status: 'in_progress',
        },
      ],
      'Steel and crane': [
        {
          name: 'Check the delivered bracing against the drawing',
          asks: [
            { name: 'What came with the lorry', form: 'Delivery note' },
            { name: 'Bundle labels', least: 4, most: 12, taken: 5 },
            { name: 'Delivery note', taken: 1 },
          ],
          description: '36 angles, 12 gusset plates, all galvanised. Photo of every bundle label.',
          team: 'North crew',
          due: -4,
          minutes: 90,
          status: 'submitted',
          ago: 3,
        },
        {
          name: 'Book the crane for Scar Top',
          description:
            'Hollin has the 40 t machine free from Tuesday. The lane takes nothing wider.',
          person: 'Fionnuala Byrne',
          due: -1,
        },
        {
          name: 'Lay track mats over the soft corner below the mast',
          asks: [
            { name: 'Toolbox talk before the crane comes', form: 'Toolbox talk attendance' },
            { name: 'Ground before', least: 2, most: 6 },
            { name: 'Ground after', least: 2, most: 6 },
          ],
          team: 'North crew',
          due: 3,
          at: '8:00',
          minutes: 180,
        },
        { name: 'Order 400 m of guy wire, 16 mm', person: 'Gareth Prosser', due: 6 },
      ],
      'Hand-over': [
        {
          name: 'Tension record for all guy wires',
          description: 'Measured in still air, each wire twice.',
          person: 'Hana Kovář',
          due: 24,
        },
        { name: 'As-built drawings', person: 'Tomas Berg', due: 30 },
        {
          name: 'Walk round with the owner’s representative',
          person: 'Ines Okafor',
          due: 31,
          at: '10:00',
        },
      ],
      '': [
        { name: 'Return the borrowed torque wrench to the depot', person: 'Jonah Whitfield' },
        {
          name: 'Quote for painting the lower section',
          description: 'Not this year, the budget went into steel.',
          person: 'Ines Okafor',
          status: 'cancelled',
          ago: 6,
        },
      ],
    },
    template: {
      '1 Survey': [
        {
          name: 'Photograph all four faces from the ground',
          asks: [
            { name: 'First look at the mast', form: 'Mast inspection' },
            {
              name: 'Faces of the mast',
              description: 'North, east, south, west, in this order.',
              least: 4,
              most: 4,
              isEnforced: true,
            },
          ],
          description: 'From the same four spots as last year, so that the pictures compare.',
          minutes: 30,
        },
        { name: 'Measure the lean with the theodolite', minutes: 60 },
      ],
      '2 Steelwork': [
        {
          name: 'Fit the bracing between 12 and 24 m',
          asks: [{ name: 'Bracing in place', least: 2, most: 8 }],
          description: 'Bolts M16, 110 Nm. Mark each checked bolt with yellow paint.',
          minutes: 960,
        },
        {
          name: 'Replace corroded bolts',
          asks: [{ name: 'Old bolts beside the new ones', least: 1, most: 6 }],
          minutes: 240,
        },
        { name: 'Touch up the galvanising', minutes: 120 },
      ],
      '3 Guy wires': [
        { name: 'Swap the guy wires one by one', minutes: 720 },
        {
          name: 'Tension and secure',
          asks: [{ name: 'Turnbuckles, wired', least: 3, most: 9 }],
          minutes: 180,
        },
      ],
      '4 Hand-over': [
        {
          name: 'Clear the site and close the gate',
          asks: [{ name: 'Site as we left it', least: 1, most: 3 }],
          minutes: 60,
        },
      ],
    },
    rounds: {
      'Scar Top mast': { team: 'North crew', start: -3, done: 5 },
      'Ribblehead repeater': {
        team: 'North crew',
        start: -1,
        done: 1,
        rejected: 'The reading is missing in the photo. Please measure again from the gate.',
      },
      'Bowland Knotts mast': { team: 'Coast crew', start: 5, done: 0 },
    },
  },
  {
    project: 'Yearly height inspection',
    own: {
      'Once a year': [
        {
          name: 'Renew the harness certificates',
          team: 'Height safety',
          due: -20,
          status: 'approved',
          ago: 21,
        },
        {
          name: 'Plan the rounds with the crews',
          person: 'Fionnuala Byrne',
          due: -14,
          status: 'approved',
          ago: 15,
        },
        { name: 'Report to the insurer', person: 'Beatriz Moreno', due: 45 },
      ],
    },
    template: {
      'On arrival': [
        { name: 'Check the fence, the lock and the warning signs', minutes: 15 },
        {
          name: 'Wind below 12 m/s at the top?',
          description: 'If not, pack up and come back.',
          minutes: 5,
        },
      ],
      'On the way up': [
        {
          name: 'Test the fall arrest rail',
          asks: [{ name: 'Roof and rail', form: 'Roof safety check' }],
          description: 'Pull test at the bottom, then every 10 m.',
          minutes: 45,
        },
        { name: 'Look at every anchor point', minutes: 90 },
        {
          name: 'Photograph the antenna mounts',
          asks: [{ name: 'Antenna mounts', least: 2, most: 20 }],
          minutes: 40,
        },
      ],
      'Back on the ground': [{ name: 'Hang up the new inspection plate', minutes: 10 }],
    },
    rounds: {
      'Scar Top mast': { team: 'Height safety', start: -10, done: 6 },
      'Ribblehead repeater': { team: 'Height safety', start: -6, done: 4 },
      'Settle exchange roof': { team: 'Height safety', start: -1, done: 1 },
      'Ingleton water tower': { team: 'Height safety', start: 2, done: 0 },
    },
  },
  {
    project: 'Cabinet replacement, Wensleydale',
    own: {
      'Permits and power': [
        { name: 'Road opening notice for Burtersett Road', person: 'Sana Malik', due: 2 },
        {
          name: 'Date for switching off the supply',
          person: 'Karolina Wiśniewska-Kowalczyk',
          due: 4,
          at: '14:00',
        },
      ],
    },
    template: {
      '': [
        {
          name: 'Photograph the old wiring before anything is cut',
          asks: [
            {
              name: 'Old wiring',
              description: 'Close enough to read the labels.',
              least: 2,
              most: 10,
            },
          ],
          minutes: 20,
        },
        {
          name: 'Cast the new plinth',
          description: 'Two days to harden before the cabinet stands on it.',
          minutes: 240,
        },
        { name: 'Set the cabinet and earth it', minutes: 180 },
        { name: 'Splice the fibres', minutes: 360 },
        { name: 'Measure every line', minutes: 90 },
      ],
    },
  },
  {
    project: 'Coast lights to LED',
    own: {
      Lamps: [
        {
          name: 'Count the delivered lamps',
          person: 'Liam O’Rourke',
          due: -5,
          status: 'approved',
          ago: 5,
        },
        {
          name: 'Send the two broken ones back to Smith & Sons',
          person: 'Liam O’Rourke',
          due: 0,
          at: '16:00',
        },
      ],
      'Harbour master': [
        {
          name: 'Announce the dark hours of Heysham harbour light',
          description: 'Notice to mariners, five working days ahead.',
          person: 'Sana Malik',
          due: 1,
          status: 'submitted',
        },
      ],
    },
    template: {
      'Every light': [
        { name: 'Take down the old lamp', minutes: 40 },
        { name: 'Mount the LED unit and seal the housing', minutes: 90 },
        {
          name: 'Photograph the light after dark, from the water side',
          asks: [{ name: 'Light after dark', least: 1, most: 2 }],
          minutes: 30,
        },
      ],
    },
    rounds: {
      'Heysham harbour light': { team: 'Coast crew', start: -2, done: 1 },
      'Morecambe pier pole': { team: 'Coast crew', start: 1, done: 0 },
    },
  },
  {
    project: 'Near miss at Morecambe pier',
    own: {
      'Find out': [
        {
          name: 'Talk to everyone who was on the pole',
          person: 'Beatriz Moreno',
          due: -3,
          status: 'approved',
          ago: 2,
        },
        { name: 'Have the karabiner examined', person: 'Hana Kovář', due: 8 },
      ],
      Change: [{ name: 'New rule for climbing in pairs', team: 'Height safety', due: 12 }],
    },
  },
  {
    project: 'Site 2 access road',
    own: {
      '': [
        { name: 'Fill the potholes as far as the cattle grid', team: 'North crew', due: 9 },
        { name: 'Clear the ditch', due: 9 },
        {
          name: 'What we pay the farmer for the turning place',
          description: 'Between us until it is signed.',
          isPrivate: true,
        },
      ],
    },
  },
]
