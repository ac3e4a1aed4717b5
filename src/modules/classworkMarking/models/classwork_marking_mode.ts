/** The order of marking. The names are part of stored keys. */
export type ClassworkMarkingMode = 'byQuestion' | 'byStudent'
