/**
 * - `byQuestion`: the students of one class, one question at a time
 * - `byPerson`: the questions of one student, one student at a time
 * - `unified`: a quota of the answers of all classes, which the markers share
 * - `exception`: the problem papers
 */
export type HomeworkMarkingMode = 'byQuestion' | 'byPerson' | 'unified' | 'exception'
