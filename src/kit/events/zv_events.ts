import { ZVEvent } from './zv_event_bus'

// The session and the server's state. A feature's events lie in its own `*_events.ts`.

/** The account was used on another device. */
export class ZVNUserDidKickedOutEvent extends ZVEvent {}

/** The server has closed itself for maintenance. */
export class ZVNSystemUnusableEvent extends ZVEvent {}

export class ZVNAuthTokenUpdateSuccessEvent extends ZVEvent {
  readonly newToken: string

  constructor(newToken: string) {
    super()
    this.newToken = newToken
  }
}

/** The login can no longer be renewed. */
export class ZVNAuthTokenUpdateFailedEvent extends ZVEvent {}

/** Asks the first screen to log out. */
export class LogoutEvent extends ZVEvent {}
