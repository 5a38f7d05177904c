/** One option of a popover's list. */
export class SelectOption<Value = unknown> {
  constructor(
    /** Its key, which the list hands back when it is chosen. */
    readonly selectValue: string | null,
    /** What the owner gets. */
    readonly viewValue: Value,
    readonly label: string | null,
    readonly group?: string | null,
    readonly disabled: boolean = false,
    readonly className?: string | null,
    /** Shown in the field while the option is the chosen one. */
    readonly icon?: string | null,
  ) {}
}
