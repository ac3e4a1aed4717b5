/** Tells late replies apart: of several requests for the same thing only the newest counts. */
export class Newest {
  private started = 0

  /** Begins a request. The function tells whether it still counts. */
  begin(): () => boolean {
    const mine = ++this.started
    return () => mine === this.started
  }

  /** The requests that are under way no longer count. */
  cancel(): void {
    this.started++
  }
}
