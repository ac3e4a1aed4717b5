import { qorRequiredValue } from '../json/qor_no_null_value'
import type { QorBasicData } from './qor_basic_data'
import type { QorCourse } from './qor_course'
import type { QorFileInfo } from './qor_file_info'
import { SqliteDatabase } from './sqlite_database'
import type { SqliteRow, SqliteValue } from './sqlite_files'

const courseTableName = 't_qor_course'
const basicDataTableName = 't_qor_basicData'
const fileInfoTableName = 't_qor_fileInfo'

const tables = [
  `CREATE TABLE IF NOT EXISTS ${courseTableName} (active INTEGER,code TEXT,name TEXT,gradeCode TEXT,gradeName TEXT,seq INTEGER,subjectCode TEXT,subjectName TEXT,schoolId TEXT, PRIMARY KEY(gradeCode,schoolId,code))`,
  `CREATE TABLE IF NOT EXISTS ${basicDataTableName} (dictType TEXT,dictCode TEXT,dictValue TEXT,classify TEXT,seq INTEGER)`,
  `CREATE INDEX IF NOT EXISTS ${basicDataTableName}_dictCode ON ${basicDataTableName}(dictCode)`,
  `CREATE TABLE IF NOT EXISTS ${fileInfoTableName} (cacheDate TEXT,courseCode TEXT,fileName TEXT,fileType TEXT,schoolTerm TEXT,timesnap TEXT,urlPath TEXT,account TEXT,courseName TEXT)`,
]

/**
 * What the app keeps of the server's dictionary and course lists, and the downloads. The rows of
 * earlier logins and other schools stay.
 */
export class QorSQL {
  static readonly instance = new QorSQL()

  private readonly myDB = SqliteDatabase.open('qor_db.db', tables)

  /** Rejects within seconds, with a text for the user, when the database can't be used. */
  initDatabase(): Promise<void> {
    return this.myDB.opened()
  }

  /** Keeps one row for each code, whatever its type. */
  saveBasicData(entries: QorBasicData[]): Promise<void> {
    const rows = entries.map(({ dictType, dictCode, dictValue, classify, seq }) => {
      return { dictType, dictCode, dictValue, classify, seq }
    })
    return this.myDB.save(basicDataTableName, ['dictCode'], rows)
  }

  saveCourses(schoolId: string, courses: QorCourse[]): Promise<void> {
    const rows = courses.map((course) => {
      const { active, code, name, gradeCode, gradeName, seq, subjectCode, subjectName } = course
      return { active, code, name, gradeCode, gradeName, seq, subjectCode, subjectName, schoolId }
    })
    return this.myDB.save(courseTableName, ['schoolId', 'code', 'gradeCode'], rows)
  }

  /** The grade's active courses, one for each subject. */
  queryAllCourse(gradeCode: string, schoolId: string): Promise<QorCourse[]> {
    return this.querySubjects('schoolId=? and gradeCode=? and active=?', [schoolId, gradeCode, 1])
  }

  /** The school's active courses, one for each subject. */
  queryAllActiveCourse(schoolId: string): Promise<QorCourse[]> {
    return this.querySubjects('schoolId=? and active=?', [schoolId, 1])
  }

  async queryCourseByCourseCode(code: string): Promise<QorCourse | undefined> {
    const [row] = await this.queryCourses('code=?', [code])
    return row && { ...readCourse(row), seq: qorRequiredValue(row.seq, 'int') }
  }

  // The names fall back to the code that was asked for.

  async queryCourseName(courseCode: string, schoolId: string): Promise<string> {
    const [row] = await this.queryCourses('schoolId=? and code=?', [schoolId, courseCode])
    return row ? qorRequiredValue(row.name, 'text') : courseCode
  }

  async querySubjectName(subjectCode: string, schoolId: string): Promise<string> {
    const where = 'schoolId=? and subjectCode=? and active=?'
    const [row] = await this.queryCourses(where, [schoolId, subjectCode, 1])
    return row ? qorRequiredValue(row.subjectName, 'text') : subjectCode
  }

  async queryGradeName(gradeCode: string, schoolId: string): Promise<string> {
    const [row] = await this.queryCourses('schoolId=? and gradeCode=?', [schoolId, gradeCode])
    return row ? qorRequiredValue(row.gradeName, 'text') : gradeCode
  }

  /** A download is known by its address, the moment it was asked for, and the account. */
  saveFileInfo(info: QorFileInfo): Promise<void> {
    const { cacheDate, courseCode, fileName, fileType, schoolTerm, courseName } = info
    const { urlPath, timesnap, account } = info
    const described = { cacheDate, courseCode, fileName, fileType, schoolTerm, courseName }
    const row = { ...described, urlPath, timesnap, account }
    return this.myDB.save(fileInfoTableName, ['urlPath', 'timesnap', 'account'], [row])
  }

  deleteFileInfo({ urlPath, timesnap, account }: QorFileInfo): Promise<void> {
    const sql = `DELETE FROM ${fileInfoTableName} WHERE urlPath=? and timesnap=? and account=?`
    return this.myDB.execute(sql, [urlPath, timesnap, account])
  }

  async queryAllFileInfos(account: string): Promise<QorFileInfo[]> {
    const sql = `SELECT * FROM ${fileInfoTableName} where account=?`
    return (await this.myDB.query(sql, [account])).map(readFileInfo)
  }

  private async querySubjects(where: string, values: SqliteValue[]): Promise<QorCourse[]> {
    const grouped = `${where} group by subjectCode,subjectName order by seq asc`
    return (await this.queryCourses(grouped, values)).map((row) => ({ ...readCourse(row), seq: 1 }))
  }

  private queryCourses(where: string, values: SqliteValue[]): Promise<SqliteRow[]> {
    return this.myDB.query(`select * from ${courseTableName} where ${where}`, values)
  }
}

function readCourse(row: SqliteRow): Omit<QorCourse, 'seq'> {
  return {
    active: 1,
    code: qorRequiredValue(row.code, 'text'),
    name: qorRequiredValue(row.name, 'text'),
    gradeCode: qorRequiredValue(row.gradeCode, 'text'),
    gradeName: qorRequiredValue(row.gradeName, 'text'),
    subjectCode: qorRequiredValue(row.subjectCode, 'text'),
    subjectName: qorRequiredValue(row.subjectName, 'text'),
  }
}

function readFileInfo(row: SqliteRow): QorFileInfo {
  return {
    cacheDate: qorRequiredValue(row.cacheDate, 'text'),
    courseCode: qorRequiredValue(row.courseCode, 'text'),
    fileName: qorRequiredValue(row.fileName, 'text'),
    fileType: qorRequiredValue(row.fileType, 'text'),
    schoolTerm: qorRequiredValue(row.schoolTerm, 'text'),
    timesnap: qorRequiredValue(row.timesnap, 'text'),
    urlPath: qorRequiredValue(row.urlPath, 'text'),
    account: qorRequiredValue(row.account, 'text'),
    courseName: qorRequiredValue(row.courseName, 'text'),
  }
}
