const document = (body: string, attributes = "") =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1024 1024"${attributes}>${body}</svg>`;

const lines = (color: string, path: string, width = 72, fill = "none") =>
  `<path d="${path}" fill="${fill}" stroke="${color}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;

const dot = (color: string, x: number, y: number, radius = 44) =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="${color}"/>`;

const circle = (x: number, y: number, r: number) =>
  `M${x - r} ${y}a${r} ${r} 0 1 0 ${2 * r} 0a${r} ${r} 0 1 0 ${-2 * r} 0z`;

const box = (x: number, y: number, width: number, height: number, r = 72) =>
  `M${x + r} ${y}h${width - 2 * r}a${r} ${r} 0 0 1 ${r} ${r}v${height - 2 * r}a${r} ${r} 0 0 1 ${-r} ${r}` +
  `h${2 * r - width}a${r} ${r} 0 0 1 ${-r} ${-r}v${2 * r - height}a${r} ${r} 0 0 1 ${r} ${-r}z`;

const blue = "#1890FF";
const red = "#F25642";
const green = "#2FC25B";
const frame = lines("#4E5969", box(120, 120, 784, 784));

/** A page with a folded corner, in the color of the file type. */
const file = (color: string, mark: string) =>
  document(
    `<path fill="${color}" d="M232 64h400l224 224v608a64 64 0 0 1-64 64H232a64 64 0 0 1-64-64V128a64 64 0 0 1 64-64z"/>` +
      `<path fill="#FFF" fill-opacity="0.4" d="M632 64l224 224H688a56 56 0 0 1-56-56z"/>${mark}`,
  );

const outline = "#1D2129";
const accent = "#0067FF";
const entrance = (shape: string, detail: string, more = "") =>
  document(lines(outline, shape) + lines(accent, detail) + more);

const clipboard = (clipColor: string) =>
  lines(outline, box(168, 176, 688, 736)) + lines(clipColor, box(360, 96, 304, 160, 48), 72, "#FFF");

export const SvgXmls = {
  Statistic: document(
    frame +
      lines(blue, "M336 560v144", 88) +
      lines(red, "M512 320v384", 88) +
      lines(green, "M688 440v264", 88),
  ),
  List: document(
    frame +
      lines(blue, "M304 336h40M472 336h248") +
      lines(red, "M304 512h40M472 512h248") +
      lines(green, "M304 688h40M472 688h248"),
  ),
  Gantt: document(
    lines(red, "M160 256h368", 136) + lines(green, "M336 512h368", 136) + lines(blue, "M496 768h368", 136),
  ),
  FileIcon: {
    video: document(
      `<path d="M160 224h480a96 96 0 0 1 96 96v384a96 96 0 0 1-96 96H160a96 96 0 0 1-96-96V320a96 96 0 0 1 96-96zM800 448l104-72a36 36 0 0 1 56 30v212a36 36 0 0 1-56 30l-104-72z"/>`,
    ),
    mp4: file(
      "#EB534A",
      `<path fill="#FFF" d="M420 500a28 28 0 0 1 42-24l228 136a28 28 0 0 1 0 48L462 796a28 28 0 0 1-42-24z"/>`,
    ),
    other: file("#5D7494", lines("#FFF", "M336 496h352M336 640h352M336 784h208", 56)),
    pdf: file(
      "#EB534A",
      lines(
        "#FFF",
        "M296 800V544h62a66 66 0 0 1 0 132h-62M476 544v256h12a112 128 0 0 0 0-256zM752 544h-84v256M668 676h72",
        46,
      ),
    ),
    png: file(
      "#EB534A",
      `${dot("#FFF", 392, 504, 56)}<path fill="#FFF" d="M284 800l152-184a24 24 0 0 1 37 0l82 96 62-70a24 24 0 0 1 37 1l106 157z"/>`,
    ),
    xlsx: file("#07B552", lines("#FFF", "M376 496l272 304M648 496L376 800", 72)),
    doc: file("#0684F8", lines("#FFF", "M320 504l88 288 104-272 104 272 88-288", 64)),
    sketch: file("#FBCA32", lines("#FFF", "M512 824L304 616l96-128h224l96 128zM304 616h416", 52)),
    ppt: file("#FA8D35", lines("#FFF", "M408 808V504h136a100 100 0 0 1 0 200H408", 72)),
    ps: file(
      "#0B1E36",
      lines(
        "#31C5F0",
        "M336 800V520h84a88 88 0 0 1 0 176h-84M704 640c-44-36-140-28-136 28 4 60 140 32 140 92 0 56-100 60-148 16",
        56,
      ),
    ),
    ai: file(
      "#2F1B0C",
      lines("#FF9A00", "M312 800l116-288 116 288M352 712h152M672 624v176", 56) + dot("#FF9A00", 672, 528, 38),
    ),
    compress: file(
      "#FBCA32",
      lines("#FFF", "M448 128h48M528 208h48M448 288h48M528 368h48M448 448h48", 56) +
        lines("#FFF", box(432, 560, 160, 208, 32), 52),
    ),
  },
  CircleChecked: document(dot(accent, 512, 512, 448) + lines("#FFF", "M320 524l136 136 256-272", 80)),
  SquareUnchecked: document(
    `<path fill="#FFF" stroke="#DDD" stroke-width="48" d="${box(88, 88, 848, 848, 128)}"/>`,
  ),
  Entrances: {
    today_todo: document(clipboard(outline) + lines(accent, "M368 592l104 104 184-208")),
    running: entrance(circle(512, 512, 392), "M512 288v240l152 88"),
    overdue: entrance("M512 136L912 848H112z", "M512 416v176", dot(accent, 512, 716)),
    not_planned: document(clipboard(accent)),
    my_created: entrance(box(136, 136, 752, 752), "M512 352v320M352 512h320"),
    quick_entrance: entrance(circle(512, 512, 392), circle(512, 512, 152)),
    watch: entrance(
      "M512 120l120 248 272 38-198 190 48 270-242-130-242 130 48-270-198-190 272-38z",
      "M416 568h192",
    ),
    calendar: entrance(`${box(136, 192, 752, 704)}M136 432h752`, "M344 112v160M680 112v160"),
    report: entrance(
      "M432 912H232a72 72 0 0 1-72-72V184a72 72 0 0 1 72-72h528a72 72 0 0 1 72 72v216M336 320h320M336 496h144",
      `${circle(704, 720, 192)}M704 624v104l72 40`,
    ),
    "Projects-all": entrance(`${box(168, 112, 688, 800)}M336 112v800`, "M488 336h208M488 496h136"),
    "Tasks-all": entrance(box(168, 112, 688, 800), "M352 336h320M352 512h320M352 688h176"),
    overview: entrance(box(120, 152, 784, 720), "M296 624l152-160 128 112 152-192"),
    workHours: entrance("M512 104l360 204v408L512 920 152 716V308z", "M384 560v96M512 408v248M640 488v168"),
    template: entrance(
      box(128, 128, 320, 320, 56) + box(128, 576, 320, 320, 56) + box(576, 576, 320, 320, 56),
      box(576, 128, 320, 320, 56),
    ),
  },
};
