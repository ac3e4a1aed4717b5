import { Newest } from '../../kit/life/newest'

/**
 * One way into the app: the start with a remembered session, or a login. A logout, the end of the
 * session or the next login overtakes it: its signal is aborted.
 */
export const LoginRun = new Newest()
