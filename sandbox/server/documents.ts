/**
 * Turns a document key into a finished HTML page, or into undefined when no document has that key.
 * The texts are held in a constant table as a title, an opening and sections of plain strings. A
 * lookup picks one entry, wraps its strings in heading and paragraph tags, and hands the result to
 * a page template shared by all the documents. Nothing is kept between calls, so the same key
 * gives the same page each time.
 */
interface Document {
  title: string
  opening: string
  /** A heading and its paragraphs. */
  sections: [string, ...string[]][]
}

/**
 * The keys are the exact, case-sensitive values that a request passes as docType. The strings go
 * into the page without escaping, so a "<" or "&" in them would be read as markup.
 */
const documents: Record<string, Document> = {
  USER_AGREEMENT: {
    title: '用户协议',
    opening:
      '欢迎使用Lumora网教师版。本协议是您与Lumora网之间就使用本产品所订立的约定。请您在使用前仔细阅读，勾选“同意”并登录即表示您接受以下全部条款。',
    sections: [
      [
        '一、服务内容',
        'Lumora网教师版为中小学教师提供考试阅卷、作业批改、练习批改、学情分析和班级管理等服务。具体功能以您所在学校开通的模块为准。',
        '为改进服务，我们会不时更新本产品。更新后的功能同样适用本协议。',
      ],
      [
        '二、账号',
        '账号由您所在的学校为您开通，仅限您本人使用。请妥善保管密码，并尽量绑定手机号码，以便在忘记密码时找回账号。',
        '同一账号在新的设备上登录后，原设备上的登录将自动失效。如发现账号被他人使用，请立即修改密码并联系学校管理员。',
      ],
      [
        '三、使用规范',
        '您在阅卷和批改中看到的学生答卷、成绩和个人信息，仅可用于教学工作，不得向无关人员披露，也不得在其他平台公开。',
        '请勿上传违反法律法规、侵犯他人权益或与教学无关的内容，请勿干扰本产品的正常运行。',
      ],
      [
        '四、内容的归属',
        '您制作的讲解视频、批注和试题归您或您所在的学校所有。您授权我们在提供服务所必需的范围内存储和展示这些内容。',
      ],
      [
        '五、服务的中断',
        '系统维护期间，本产品可能暂时无法使用。我们会尽量避开考试和阅卷时段，并提前告知学校。',
      ],
      [
        '六、账号注销',
        '您可以在“个人中心—设置—账号注销”中申请注销。申请提交后进入保护期，在此期间您可以重新登录并恢复账号。注销完成后，您的数据将被删除且无法找回。',
      ],
      ['七、联系我们', '如对本协议有疑问，请在“个人中心—受理回复”中留言，我们会尽快答复。'],
    ],
  },
  PRIVACY_POLICY: {
    title: '隐私政策',
    opening:
      '我们重视您的个人信息。本政策说明我们收集哪些信息、为什么收集、如何保护，以及您可以怎样管理自己的信息。',
    sections: [
      [
        '一、我们收集的信息',
        '账号信息：姓名、登录账号、所在学校、任教的年级、班级和学科，由学校提供。',
        '手机号码：由您自愿绑定，用于验证身份和找回密码。',
        '设备信息：设备型号、系统版本和设备标识，用于识别新设备登录，保护您的账号安全。',
        '批改数据：您给出的分数、批注和录制的讲解，用于向学生和学校反馈结果。',
      ],
      [
        '二、我们使用的权限',
        '相机：用于扫码登录和拍摄图片、视频。麦克风：用于录制语音评语和讲解。相册与存储：用于选择图片和保存文件。',
        '我们只在您使用相应功能时申请权限。拒绝授权不影响其他功能。',
      ],
      [
        '三、信息的共享',
        '您的批改结果会提供给您所在的学校、相关学生及其家长。除法律法规要求外，我们不会向其他第三方提供您的个人信息。',
      ],
      [
        '四、信息的保存与保护',
        '您的信息存储在中国境内的服务器上，传输过程全程加密，密码以不可还原的方式保存。',
        '我们仅在提供服务所需的期限内保存您的信息。账号注销后，相关信息将被删除或匿名化处理。',
      ],
      [
        '五、您的权利',
        '您可以在“个人中心”查看个人信息、修改密码、绑定或解绑手机号码，也可以申请注销账号。如信息有误，请联系学校管理员更正。',
      ],
      ['六、政策的更新', '本政策更新后，我们会在您下次登录时提示您重新阅读并确认。'],
    ],
  },
  KID_PRIVACY_PROTECTION_POLICY: {
    title: '儿童隐私保护政策',
    opening:
      '教师在使用本产品时会接触到未满十四周岁学生的个人信息。本政策说明我们如何特别保护这些信息，请教师和监护人共同阅读。',
    sections: [
      ['一、适用范围', '本政策适用于未满十四周岁的学生。学生账号由学校在取得监护人同意后开通。'],
      [
        '二、我们处理的儿童信息',
        '姓名、学校、班级、学号，以及作业、答卷、成绩和提问内容。这些信息仅用于教学和学情反馈。',
        '我们不向儿童推送商业广告，也不以营销为目的分析儿童的个人信息。',
      ],
      [
        '三、谁可以查看',
        '只有学生的任课教师、班主任、经学校授权的管理人员，以及学生本人和监护人可以查看。每一次查看都以工作需要为限。',
      ],
      [
        '四、教师的责任',
        '请勿将学生的答卷、成绩或照片转发到与教学无关的群组。请在公共场合使用设备时注意遮挡屏幕，离开时退出登录。',
      ],
      [
        '五、监护人的权利',
        '监护人可以通过学校查询、更正或删除孩子的信息，也可以撤回同意。撤回后，我们会停止处理相应信息。',
      ],
      [
        '六、安全事件',
        '如发生可能影响儿童信息安全的事件，我们会立即采取补救措施，并及时告知学校和监护人。',
      ],
    ],
  },
}

/**
 * The "date" class is used by the line that documentPage puts above the opening; rename both
 * together.
 */
const style = `
  body { margin: 0 auto; max-width: 720px; padding: 20px 20px 48px; color: #39393b; background: #fff;
    font: 15px/1.8 Roboto, 'Noto Sans CJK SC', 'PingFang SC', sans-serif; }
  h1 { margin: 8px 0 4px; font-size: 22px; text-align: center; }
  h2 { margin: 28px 0 8px; font-size: 16px; }
  p { margin: 8px 0; text-align: justify; }
  .date { color: #909399; font-size: 13px; text-align: center; }`

/** A page of the platform's web site. `body` is HTML. */
function webPage(title: string, body: string): string {
  // The title appears twice, in the browser tab and as the h1. The body is inserted as it is, so
  // the caller must pass complete markup.
  return `<!doctype html>
<html lang="zh-CN">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${title}</title>
<style>${style}</style>
</head>
<body>
<h1>${title}</h1>
${body}
</body>
</html>`
}

/** An agreement document as a web page; undefined for an unknown kind. */
export function documentPage(docType: string): string | undefined {
  // The key comes straight from the query. Without the own-key test, "constructor" would find a
  // member inherited from Object.prototype, which has no sections, and the map below would throw.
  const found = Object.hasOwn(documents, docType) ? documents[docType] : undefined
  if (!found) return undefined
  // The first string becomes the h2 and each further one a p: a heading with two paragraphs gives
  // three lines.
  const sections = found.sections.map(([heading, ...paragraphs]) =>
    [`<h2>${heading}</h2>`, ...paragraphs.map((text) => `<p>${text}</p>`)].join('\n'),
  )
  // The date stands here and not in the table, so changing it changes all the documents at once.
  const head = `<p class="date">更新日期：2026年9月1日</p>\n<p>${found.opening}</p>`
  return webPage(found.title, [head, ...sections].join('\n'))
}
