/*
 * Checks the rules by which QorSQL keeps and finds rows, by saving through its methods and reading
 * back from an in-memory database. Courses are keyed by school, code and grade, dictionary entries
 * by code alone, and downloads by address, time and account. The tests save rows that differ in
 * one part of a key, or in none, to show which survive.
 */
import { beforeEach, expect, test } from 'vitest'
import { useMemorySqlite } from '../testing/memory_sqlite'
import type { QorCourse } from './qor_course'
import { QorSQL } from './qor_sql'
import { SqliteDatabase } from './sqlite_database'

beforeEach(useMemorySqlite)
/**
 * Needs no initDatabase here, since each request carries the table statements and they run before
 * its own.
 */
const sql = QorSQL.instance

/**
 * The name doubles as the code unless more overrides it, so course('C1', { name: '旧名' }) still has
 * the code C1.
 */
function course(name: string, more: Partial<QorCourse> = {}): QorCourse {
  const grade = { gradeCode: 'G7', gradeName: '七年级' }
  const subject = { subjectCode: 'MATH', subjectName: '数学' }
  return { active: 1, code: name, name, seq: 1, ...grade, ...subject, ...more }
}

test('courses are updated in place and never removed, so that names resolve without a new list', async () => {
  await sql.saveCourses('12', [
    course('C1'),
    course('C1', { gradeCode: 'G8', gradeName: '八年级' }),
  ])
  // Both rows share school, code and grade G7, so only the later one, 初中数学, is written. The G8 row
  // has another key and stays as it was.
  await sql.saveCourses('12', [course('C1', { name: '旧名' }), course('C1', { name: '初中数学' })])
  // An empty list returns before any statement runs, so it deletes nothing.
  await sql.saveCourses('12', [])
  const afterRestart = new QorSQL()
  await afterRestart.initDatabase()
  expect(await afterRestart.queryCourseName('C1', '12')).toBe('初中数学')
  expect(await afterRestart.queryGradeName('G8', '12')).toBe('八年级')
  expect(await afterRestart.queryCourseByCourseCode('C1')).toEqual(
    course('C1', { name: '初中数学' }),
  )
  // what is unknown keeps its code
  expect(await afterRestart.queryCourseName('C1', '13')).toBe('C1')
  expect(await afterRestart.queryGradeName('G9', '12')).toBe('G9')
  expect(await afterRestart.queryCourseByCourseCode('C2')).toBeUndefined()
})

const subjects = (courses: QorCourse[]) => courses.map((one) => one.subjectName)

test('a subject is offered once, in the order of the list, and only while it is taught', async () => {
  const english = { subjectCode: 'EN', subjectName: '英语' }
  await sql.saveCourses('12', [
    course('A', { seq: 3 }),
    course('B', { seq: 3 }),
    course('C', { seq: 2, ...english }),
    course('D', { active: 0, subjectCode: 'ART', subjectName: '美术' }),
    course('E', { gradeCode: 'G8', subjectCode: 'PE', subjectName: '体育' }),
  ])
  await sql.saveCourses('13', [course('F', { subjectCode: 'BIO', subjectName: '生物' })])
  // A and B are both 数学 and merge into one row with seq 3, after 英语 with seq 2. D is inactive, and
  // E belongs to G8.
  expect(subjects(await sql.queryAllCourse('G7', '12'))).toEqual(['英语', '数学'])
  // Without the grade filter E joins with the default seq 1 and comes first; school 13 stays out.
  expect(subjects(await sql.queryAllActiveCourse('12'))).toEqual(['体育', '英语', '数学'])
  expect(await sql.queryAllCourse('G9', '12')).toEqual([])
})

test('two dictionary entries of different types with one code leave the later one', async () => {
  const entry = { dictCode: '1', classify: '', seq: 1 }
  await sql.saveBasicData([
    { ...entry, dictType: 'GRADE', dictValue: '一年级' },
    { ...entry, dictType: 'EXAMTYPE', dictValue: '期中' },
  ])
  const rows = await SqliteDatabase.open('qor_db.db').query('select * from t_qor_basicData')
  expect(rows).toEqual([{ ...entry, dictType: 'EXAMTYPE', dictValue: '期中' }])
})

test('downloads belong to an account and are known by address and time', async () => {
  const file = {
    cacheDate: '2024.05.01 08:30',
    courseCode: 'C1',
    fileName: '第一单元',
    fileType: 'pdf',
    schoolTerm: '2023',
    timesnap: '1714523400',
    urlPath: '/files/1.pdf',
    account: 'teacher',
    courseName: '数学',
  }
  const again = { ...file, timesnap: '1714523500' }
  const other = { ...file, account: 'other' }
  for (const one of [file, again, other]) await sql.saveFileInfo(one)
  await sql.saveFileInfo({ ...file, fileName: '第二单元' })
  expect(await sql.queryAllFileInfos('teacher')).toEqual([{ ...file, fileName: '第二单元' }, again])
  // Only address, time and account are matched, so the object with the old fileName still deletes
  // the renamed row.
  await sql.deleteFileInfo(file)
  expect(await sql.queryAllFileInfos('teacher')).toEqual([again])
  expect(await sql.queryAllFileInfos('other')).toEqual([other])
})
