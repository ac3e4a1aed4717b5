import type { RouteName } from '../../kit/navigation/qor_routes'

/** A number that may receive the code, and whose it is: "家长", or empty for the user's own. */
export interface ResetPhone {
  phoneNumber: string
  role: string
}

/** The account whose password is reset. */
export interface ResetAccount {
  /** The user type's code. */
  role: string
  phoneNums: readonly [ResetPhone, ...ResetPhone[]]
  name: string
  username: string
  backRouteName: RouteName
}
