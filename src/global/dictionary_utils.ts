const grades = new Map([
  ['P01', { name: '一年级', seq: 1 }],
  ['P02', { name: '二年级', seq: 2 }],
  ['P03', { name: '三年级', seq: 3 }],
  ['P04', { name: '四年级', seq: 4 }],
  ['P05', { name: '五年级', seq: 5 }],
  ['P06', { name: '六年级', seq: 6 }],
  ['J00', { name: '新初一', seq: 0 }],
  ['J01', { name: '初一', seq: 7 }],
  ['J02', { name: '初二', seq: 8 }],
  ['J03', { name: '初三', seq: 9 }],
  ['S00', { name: '新高一', seq: 0 }],
  ['S01', { name: '高一', seq: 10 }],
  ['S02', { name: '高二', seq: 11 }],
  ['S03', { name: '高三', seq: 12 }],
])

const roleNames = new Map([
  ['TEACHER', '普通教师'],
  ['OPERATION_SPECIALIST', '运营专员'],
  ['MANAGEMENT_SPECIALIST', '运营管理'],
  ['SCHOOLADMIN', '校管理员'],
  ['ACADEMICADMIN', '教务处'],
  ['GRADELEADER', '年级组长'],
  ['TEAMLEADER', '教研组长'],
  ['LESSONLEADER', '备课组长'],
  ['HEADTEACHER', '班主任'],
  ['COURSETEACHER', '任课老师'],
])

/** The names and the order of what the server sends as codes. */
export class DictionaryUtils {
  static getNameByGradeCode(code: string): string {
    return grades.get(code)?.name ?? ''
  }

  /** Where the grade stands in a list of grades. */
  static getGradeSeq(code: string): number {
    return grades.get(code)?.seq ?? 0
  }

  static getRoleName(code: string): string {
    return roleNames.get(code) ?? ''
  }

  static validateMobilePhone(text: string): boolean {
    return /^1\d{10}$/.test(text)
  }

  /** Whether a text can be a student's examinee number within the school. */
  static checkStringLength(text: string): boolean {
    return /^\d{4,12}$/.test(text)
  }
}
