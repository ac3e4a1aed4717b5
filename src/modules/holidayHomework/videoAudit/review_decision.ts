/** What an auditor can do, by the "reviewStatus" that is sent for it. */
export const decisionNames = { SUCCESS: '通过', FAILURE: '不通过', APPEND: '追加说明' }
export type ReviewDecision = keyof typeof decisionNames

/** Empty for a decision that we don't know. */
export function getReviewStatus(reviewStatus: string): string {
  return (decisionNames as Record<string, string>)[reviewStatus] ?? ''
}
