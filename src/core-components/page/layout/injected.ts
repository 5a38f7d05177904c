/** The properties of a wrapped component: those that the wrapper brings may be given, and need not. */
export type Wrapped<Props, Injected> = Omit<Props, keyof Injected> & Partial<Injected>
