// Makes the clips of clips.json anew: `node make_clips.mjs`. Needs ffmpeg and the Noto CJK fonts.
import { execFileSync } from 'node:child_process'
import { readFileSync, writeFileSync } from 'node:fs'

process.chdir(import.meta.dirname)
const clips = JSON.parse(readFileSync('clips.json', 'utf8'))
const heights = { FD: 180, LD: 270, SD: 360, HD: 540, OD: 540 }

const line = (text, size, y) =>
  `drawtext=font='Noto Sans CJK SC':text='${text}':fontcolor=white:fontsize=h*${size}:x=(w-tw)/2:y=h*${y}`
const clock = String.raw`%{pts\:gmtime\:0\:%M\\\:%S}`

function make(name, { title, color, seconds }, track) {
  const height = heights[track]
  const picture = `color=c=0x${color}:s=${(height * 16) / 9}x${height}:r=1:d=${seconds}`
  const lines = [line(title, 0.11, 0.24), line(clock, 0.17, 0.45), line(track, 0.06, 0.68)]
  // the original quality comes as a stream
  const output =
    track === 'OD'
      ? `-g 10 -hls_time 10 -hls_playlist_type vod -hls_segment_type fmp4 -hls_flags single_file ${name}_OD.m3u8`
      : `-g 120 -movflags +faststart ${name}_${track}.mp4`
  const encoding = '-c:v libx264 -preset veryslow -crf 30 -bf 0 -pix_fmt yuv420p -bitexact'
  const input = ['-v', 'error', '-y', '-f', 'lavfi', '-i', picture, '-vf', lines.join(',')]
  execFileSync('ffmpeg', [...input, ...`${encoding} ${output}`.split(' ')])
}

for (const [name, clip] of Object.entries(clips)) {
  for (const track of clip.tracks) make(name, clip, track)
}
// as after an upload that broke off inside the header
writeFileSync('damaged_LD.mp4', readFileSync('damaged_LD.mp4').subarray(0, 400))
