/** What the request layer is told by the shell at start. */
export class ZVNetConfig {
  static readonly instance = new ZVNetConfig()

  /** One entry: the API's base address of the chosen environment, ending with "/". */
  hostList: string[] = []
  tokenRefreshUrl = ''
  /** Refusals with these codes never raise a toast. */
  ignoreToastCode: string[] = []
}
