/** A PDF page with these lines, in a Chinese font that PDF readers contain. */
export function pdfOf(lines: string[]) {
  // The font's encoding wants two bytes per character, high byte first. Node only writes the low
  // byte first, hence the swap: 中 becomes <4e2d>.
  const shown = lines.map(line => `<${Buffer.from(line, 'utf16le').swap16().toString('hex')}> Tj T*`)
  // A4 height, until 33 lines need 120 + 33 × 22 = 846.
  const height = Math.max(842, 120 + lines.length * 22)
  const content = `BT /F 12 Tf 22 TL 60 ${height - 60} Td ${shown.join(' ')} ET`
  // An object's number is its position here plus 1, and references such as `4 0 R` rely on it.
  const objects = [
    '/Type /Catalog /Pages 2 0 R',
    '/Type /Pages /Kids [3 0 R] /Count 1',
    `/Type /Page /Parent 2 0 R /MediaBox [0 0 595 ${height}] /Resources << /Font << /F 4 0 R >> >> /Contents 7 0 R`,
    '/Type /Font /Subtype /Type0 /BaseFont /STSong-Light /Encoding /UniGB-UCS2-H /DescendantFonts [5 0 R]',
    '/Type /Font /Subtype /CIDFontType0 /BaseFont /STSong-Light /FontDescriptor 6 0 R /W [1 95 500] /CIDSystemInfo << /Registry (Adobe) /Ordering (GB1) /Supplement 2 >>',
    '/Type /FontDescriptor /FontName /STSong-Light /Flags 6 /FontBBox [0 -200 1000 900] /ItalicAngle 0 /Ascent 880 /Descent -120 /CapHeight 880 /StemV 90',
  ].map(entries => `<< ${entries} >>`)
  // The text is in hex, so characters and bytes are equal in number, here and in the offsets
  // below.
  objects.push(`<< /Length ${content.length} >>\nstream\n${content}\nendstream`)

  let file = '%PDF-1.4\n'
  let table = `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n`
  objects.forEach((object, i) => {
    // The offset must be taken before the object is appended.
    table += `${String(file.length).padStart(10, '0')} 00000 n \n`
    file += `${i + 1} 0 obj\n${object}\nendobj\n`
  })
  return `${file}${table}trailer\n<< /Size ${objects.length + 1} /Root 1 0 R >>\nstartxref\n${file.length}\n%%EOF\n`
}
