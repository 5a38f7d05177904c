export type SortMethodName = 'ascending' | 'descending' | 'none'

/** A sort direction. The store holds its name; `valueOf` gives the method back. */
export class SortMethod {
  static readonly ASCENDING = new SortMethod('ascending', true, 'descending', 'asc')
  static readonly DESCENDING = new SortMethod('descending', false, 'none', 'desc')
  static readonly NONE = new SortMethod('none', null, 'ascending', null)

  private constructor(
    readonly name: SortMethodName,
    /** What sort functions take as "ascending". */
    readonly val: boolean | null,
    /** The method that the next tap on the sort control chooses. */
    readonly next: SortMethodName,
    private readonly inQuery: 'asc' | 'desc' | null,
  ) {}

  static valueOf(method?: unknown): SortMethod | undefined {
    const { ASCENDING, DESCENDING, NONE } = SortMethod
    return [ASCENDING, DESCENDING, NONE].find((one) => one === method || one.name === method)
  }

  static getNext(method: SortMethod) {
    return SortMethod.valueOf(method.next)
  }

  /** The method as the server reads it. */
  static serverVal(method?: unknown) {
    return SortMethod.valueOf(method)?.inQuery ?? null
  }
}
