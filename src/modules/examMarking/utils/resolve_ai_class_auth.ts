/** Whether the AI marking of a paper is asked for in the name of the user's classes. */
export function resolveAiClassAuth(isManager: boolean, roleType?: string): true | undefined {
  return !isManager && roleType === 'REVIEWER' ? true : undefined
}
