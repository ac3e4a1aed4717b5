import type { QorBasicData } from './qor_basic_data'
import { type QorCourse, QorCourseRow } from './qor_course'
import { QorFileInfo } from './qor_file_info'
import { SqliteDatabase } from './sqlite_database'
import type { SqliteValue } from './sqlite_files'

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
    return (await this.queryCourses('code=?', [code]))[0]
  }

  // The names fall back to the code that was asked for.

  async queryCourseName(courseCode: string, schoolId: string): Promise<string> {
    const [row] = await this.queryCourses('schoolId=? and code=?', [schoolId, courseCode])
    return row?.name ?? courseCode
  }

  async queryGradeName(gradeCode: string, schoolId: string): Promise<string> {
    const [row] = await this.queryCourses('schoolId=? and gradeCode=?', [schoolId, gradeCode])
    return row?.gradeName ?? gradeCode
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
    return (await this.myDB.query(sql, [account])).map(QorFileInfo)
  }

  private async querySubjects(where: string, values: SqliteValue[]): Promise<QorCourse[]> {
    const grouped = `${where} group by subjectCode,subjectName order by seq asc`
    return (await this.queryCourses(grouped, values)).map((row) => ({ ...row, seq: 1 }))
  }

  private async queryCourses(where: string, values: SqliteValue[]): Promise<QorCourse[]> {
    const rows = await this.myDB.query(`select * from ${courseTableName} where ${where}`, values)
    return rows.map(QorCourseRow)
  }
}
