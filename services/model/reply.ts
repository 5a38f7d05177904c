/** An answer over HTTP whose status says more than that all is done. */
export class Reply {
  constructor(
    readonly status: number,
    readonly body?: unknown,
  ) {}
}
