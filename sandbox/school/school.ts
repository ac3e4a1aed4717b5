import type { QorId } from '../../src/json/qor_json'
import type { PasswordHash } from './password'

export interface School {
  id: QorId
  name: string
  /** The kind of school: "JUNIOR" for a middle school, "NINE_YEAR" for one with primary grades. */
  typeCode: string
  district: { id: string; name: string }
  zoneId?: number
}

/** One class of the school. */
export interface Classorg {
  id: QorId
  school: School
  gradeCode: string
  /** Within the grade: "(3)班". */
  name: string
  /** What the class calls itself. */
  nickName?: string
  /** It begins with the coming school year. */
  isComing?: boolean
  students: Student[]
  /** Who holds a class position: the study monitor's under "", a subject's under its code. */
  monitors: Map<string, Student[]>
}

export interface Student {
  id: QorId
  username: string
  name: string
  /** As a rule the number within the class; may be long, or empty. */
  stuNo: string
  phoneNumber: string
  /** The examination ticket numbers: the school's, and the city's. */
  schoolRegNo: string
  cityRegNo: string
  /** Absent: the one that the student has chosen. */
  password?: PasswordHash
}

/** A subject as it is taught in one grade. Grades of one stage share the code. */
export interface Course {
  school: School
  code: string
  gradeCode: string
  subjectCode: string
  name: string
  seq: number
  active: boolean
}

export const gradeNames: Record<string, string> = {
  P01: '一年级',
  P02: '二年级',
  P03: '三年级',
  P04: '四年级',
  P05: '五年级',
  P06: '六年级',
  J01: '初一',
  J02: '初二',
  J03: '初三',
  S01: '高一',
  S02: '高二',
  S03: '高三',
}

/** With its grade: "初二(3)班". */
export function gradeClassName({ gradeCode, name }: Classorg): string {
  return (gradeNames[gradeCode] ?? '') + name
}

export const subjectNames: Record<string, string> = {
  CHINESE: '语文',
  MATH: '数学',
  ENGLISH: '英语',
  PHYSICS: '物理',
  CHEMISTRY: '化学',
  POLITICS: '道德与法治',
  HISTORY: '历史',
  GEOGRAPHY: '地理',
  BIOLOGY: '生物',
  SCIENCE: '科学',
  CALLIGRAPHY: '书法',
}

export const roleNames: Record<string, string> = {
  TEACHER: '普通教师',
  OPERATION_SPECIALIST: '运营专员',
  MANAGEMENT_SPECIALIST: '运营管理',
  SCHOOLADMIN: '校管理员',
  ACADEMICADMIN: '教务处',
  GRADELEADER: '年级组长',
  TEAMLEADER: '教研组长',
  LESSONLEADER: '备课组长',
  HEADTEACHER: '班主任',
  COURSETEACHER: '任课老师',
}

/** Grades of one stage, such as the three of a middle school, share the code of a course. */
export function courseCode(gradeCode: string, subjectCode: string): string {
  return `${gradeCode.charAt(0)}_${subjectCode}`
}
