/*
 * Lets users send suggestions and list their own, and lets staff count, list and answer those in
 * their inbox. The handlers keep nothing themselves: they all reach the same Suggestions part of
 * the sandbox state. Lists are narrowed down first, then cut into pages, and turned into records
 * with the request's origin.
 */
import { bodyEndpoint, endpoint, type Endpoint } from '../../server/endpoint'
import { int, list, map, nullable, oneOf, optional, text } from '../../server/kinds'
import { page } from '../../server/page'
import { Suggestions } from '../../suggestions/suggestions'

const own = 'usercenter/common/loginuserinfo/suggestion'
const inbox = 'usercenter/teacher/school/suggestion'

/** Complaints and suggestions: the user's own, and the inbox of the school's staff. */
export const suggestionEndpoints: Endpoint[] = [
  bodyEndpoint(
    'POST',
    own,
    { body: map({ comment: text, fileUrls: list(text), phoneNumber: nullable(text) }) },
    ({ state, user }, { comment, fileUrls, phoneNumber }) =>
      state.part(Suggestions).submit(user, comment, fileUrls, phoneNumber ?? ''),
  ),
  endpoint(
    'GET',
    own,
    { query: { pageNum: int, pageSize: int } },
    ({ state, user, origin }, range) => {
      const suggestions = state.part(Suggestions)
      return page(suggestions.sentBy(user), range, (one) => suggestions.record(origin, one))
    },
  ),
  // of those that wait for an answer
  endpoint('GET', `${inbox}/count`, {}, ({ state, user }) => {
    // Keyed by the submitter's user type. An entry with a handling is passed over, and a type with
    // nothing waiting has no key rather than a zero.
    const counts: Record<string, number> = {}
    for (const { submitter, handling } of state.part(Suggestions).inboxOf(user)) {
      if (!handling) counts[submitter.usertypeCode] = (counts[submitter.usertypeCode] ?? 0) + 1
    }
    return counts
  }),
  endpoint(
    'GET',
    inbox,
    { query: { pageNum: int, pageSize: int, userTypeCode: text } },
    ({ state, user, origin }, { userTypeCode, ...range }) => {
      const suggestions = state.part(Suggestions)
      // Several user types may come in one text, separated by commas. The filter runs before the
      // paging, so pages are counted over matching entries only.
      const types = userTypeCode.split(',')
      const found = suggestions
        .inboxOf(user)
        .filter((one) => types.includes(one.submitter.usertypeCode))
      return page(found, range, (one) => suggestions.record(origin, one))
    },
  ),
  bodyEndpoint(
    'POST',
    `${inbox}/solve`,
    {
      body: map({
        handleStatus: oneOf('SOLVED', 'UN_SOLVE'),
        remarks: text,
        suggestId: text,
        remarkFileUrls: optional(list(text)),
      }),
    },
    ({ state, user }, { suggestId, handleStatus, remarks, remarkFileUrls = [] }) =>
      state.part(Suggestions).handle(user, suggestId, handleStatus, remarks, remarkFileUrls),
  ),
]
