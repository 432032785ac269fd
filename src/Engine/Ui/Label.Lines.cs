using System.Text;

namespace Orvo.Engine.Ui;

public sealed partial class Label
{
    /// <summary>A letter or icon in its line. Index is its place in the text, tags included.</summary>
    private struct Mark
    {
        public Letter Letter;
        public Glyph? Glyph;
        public int Index;
        public float X;
        public float Size;
        public Color? Color;
        public float Alpha;
        /// <summary>It keeps its own colours. An icon that its tag tints is drawn like a letter.</summary>
        public bool IsIcon;
        public bool Underlined;
        public bool Struck;
    }

    /// <summary>First and End count marks, Start is a place in the text. Baseline is measured down from the top of the first line.</summary>
    private record struct Line(int First, int End, int Start, float Width, float Height, float Baseline);

    private readonly List<Line> lines = [];
    private Mark[] marks = [];
    private int markCount;
    /// <summary>Width of the longest line and height of all lines together, before they shrink to fit.</summary>
    private float widest, tallness;
    /// <summary>The width for which the lines were made; no number when they have to be made again.</summary>
    private float composedFor = float.NaN;
    private float drawnScale;

    /// <summary>The scale at which the letters are drawn: 1, or less if they have to shrink to fit.</summary>
    internal float Fit => overflow == Overflow.Shrink && markCount > 0 ? MathF.Min(1, MathF.Min(Rect.Width / widest, Rect.Height / tallness)) : 1;

    /// <summary>A word was longer than its line.</summary>
    internal bool BreaksWord { get; private set; }

    internal bool EndsInDots
    {
        get
        {
            if (overflow != Overflow.Dots) return false;
            Compose(wraps ? Rect.Width : float.PositiveInfinity);
            for (var i = 0; i < lines.Count; i++)
                if (DotsAfter(i, Rect.Width) >= 0) return true;
            return false;
        }
    }

    /// <summary>Where the letters themselves stand, in units round the pivot.</summary>
    internal (Vector2 Min, Vector2 Max) Ink
    {
        get
        {
            var (left, bottom, width, height) = Rect.Local;
            Compose(wraps ? width : float.PositiveInfinity);
            var ink = overflow == Overflow.Dots ? MathF.Min(width, widest) : widest * Fit;
            var x = left + (width - ink) * (align switch { Align.Middle => 0.5f, Align.End => 1, _ => 0 });
            var top = bottom + height - RoomAbove(Fit);
            const float Capital = 0.72f;
            return (new Vector2(x, top - lines[^1].Baseline * Fit), new Vector2(x + ink, top + (size * Capital - lines[0].Baseline) * Fit));
        }
    }

    /// <summary>Puts the letters into lines of at most this width.</summary>
    private void Compose(float width)
    {
        // A text that fits into the old and the new width has the same lines.
        if (composedFor == width || (lines.Count == 1 && width >= widest && composedFor >= widest)) return;
        composedFor = width;
        lines.Clear();
        markCount = 0;
        widest = tallness = 0;
        BreaksWord = false;

        var style = new RichText.Style(size);
        var (first, x, breakAt, lineStart) = (0, 0f, 0, 0);
        for (var at = 0; at < text.Length;)
        {
            var index = at;
            Letter? letter = null;
            var code = 0;
            if (!plain && text[at] == '<' && RichText.ReadTag(text, ref at, ref style, out var tag))
            {
                letter = tag.Icon is null ? null : icons.Find(tag.Icon);
                if (tag.IsBreak) code = '\n';
                else if (letter is null) continue;
            }
            else
            {
                tag = default;
                Rune.DecodeFromUtf16(text.AsSpan(at), out var rune, out var length);
                at += length;
                code = rune.Value;
            }
            var isIcon = letter is not null;
            if (code == '\n')
            {
                EndLine(first, markCount, lineStart, x);
                (first, x, breakAt, lineStart) = (markCount, 0, markCount, at);
                continue;
            }
            if (code is '\r' or 0x200B) continue;
            var face = style.Bold > 0 && font == Font.Text ? Font.Bold : font;
            letter ??= face.Find(code);
            var advance = (fixedDigits && code is >= '0' and <= '9' ? face.Digit : letter.Advance) * style.Size + spacing * size;
            if (x + advance > width + 0.01f && markCount > first && code != ' ')
            {
                // Breaks the line at the last place where it may end, or within a word that is longer than the line.
                if (breakAt <= first)
                {
                    breakAt = markCount;
                    BreaksWord = true;
                }
                var start = breakAt < markCount ? marks[breakAt].X : x;
                EndLine(first, breakAt, lineStart, start);
                lineStart = breakAt < markCount ? marks[breakAt].Index : index;
                for (var i = breakAt; i < markCount; i++) marks[i].X -= start;
                (first, x) = (breakAt, x - start);
            }
            if (markCount == marks.Length) Array.Resize(ref marks, Math.Max(8, marks.Length * 2));
            marks[markCount++] = new Mark
            {
                Letter = letter,
                Index = index,
                X = x,
                Size = style.Size,
                Color = isIcon ? tag.IconColor : style.Color,
                Alpha = style.Alpha,
                IsIcon = isIcon && tag.IconColor is null,
                Underlined = style.Underlined > 0,
                Struck = style.Struck > 0,
            };
            x += advance;
            // A line may end after a blank, a dash, or any letter of the East Asian scripts, which have no blanks.
            if (code == ' ' ? !HoldsTogether(index) : code is '-' or 0x2013 || code >= 0x2E80) breakAt = markCount;
        }
        EndLine(first, markCount, lineStart, x);
    }

    // "12 500" is one number, and the icon before a price belongs to it.
    private bool HoldsTogether(int blank)
    {
        if (blank == 0 || blank + 1 >= text.Length || !char.IsDigit(text[blank + 1])) return false;
        return char.IsDigit(text[blank - 1]) || (!plain && text[blank - 1] == '>');
    }

    private void EndLine(int first, int end, int start, float width)
    {
        var largest = first == end ? size : 0;
        for (var i = first; i < end; i++) largest = Math.Max(largest, marks[i].Size);
        var height = largest * lineHeight;
        // Capitals stand in the middle of their line: that is what the eye takes for the middle of a text.
        lines.Add(new Line(first, end, start, width, height, tallness + height / 2 + largest * font.Middle));
        tallness += height;
        widest = Math.Max(widest, width);
    }

    protected internal override void Draw(Brush brush)
    {
        var (left, bottom, width, height) = Rect.Local;
        Compose(wraps ? width : float.PositiveInfinity);
        if (markCount == 0) return;
        var fit = Fit;
        var scale = brush.TextScale * fit;
        if (drawnScale != scale)
        {
            drawnScale = scale;
            for (var i = 0; i < markCount; i++) marks[i].Glyph = null;
        }
        var top = bottom + height - RoomAbove(fit);
        if (shadow.A > 0) DrawLines(brush, left, top, fit, shadow, new Vector2(0, -size * 0.05f), outlineWidth, blur: size * 0.06f);
        if (outlineWidth > 0) DrawLines(brush, left, top, fit, outline, Vector2.Zero, outlineWidth, blur: 0);
        DrawLines(brush, left, top, fit, single: null, Vector2.Zero, stroke: 0, blur: 0);
    }

    /// <param name="single">The colour of all letters, for a shadow or outline; null draws each in its own.</param>
    private void DrawLines(Brush brush, float left, float top, float fit, Color? single, Vector2 shift, float stroke, float blur)
    {
        var width = Rect.Width;
        var scale = brush.TextScale * fit;
        for (var l = 0; l < lines.Count; l++)
        {
            var line = lines[l];
            var dots = overflow == Overflow.Dots ? DotsAfter(l, width) : -1;
            var end = dots >= 0 ? dots : line.End;
            var lineWidth = dots >= 0 ? width : line.Width * fit;
            var x = left + shift.X + (width - lineWidth) * (align switch { Align.Middle => 0.5f, Align.End => 1, _ => 0 });
            var y = top + shift.Y - line.Baseline * fit;
            for (var i = line.First; i < end; i++)
            {
                ref var mark = ref marks[i];
                var at = new Vector2(x + mark.X * fit, y);
                var tint = single ?? mark.Color ?? Color;
                tint = tint.WithAlpha(tint.A * mark.Alpha * (single is null && mark.Color is not null ? Color.A : 1));
                var glyph = stroke > 0 || blur > 0
                    ? mark.Letter.At(mark.Size * scale, stroke * 2 * scale, MathF.Round(blur * scale * 2) / 2)
                    : mark.Glyph ??= mark.Letter.At(mark.Size * scale);
                brush.Glyph(glyph, at, tint, mark.IsIcon && single is null);
                if (mark.Underlined || mark.Struck) Rule(brush, mark, i, end, line, at, fit, tint);
            }
            if (dots >= 0)
            {
                var start = end > line.First ? RightOf(end - 1) : 0;
                brush.Glyph(font.Find('…').At(size * scale), new Vector2(x + start, y), single ?? Color, isPicture: false);
            }
            if (dots >= 0 && l + 1 < lines.Count) break;
        }
    }

    /// <summary>The free height above the first line; below 0 where the text is taller than its rectangle.</summary>
    private float RoomAbove(float fit = 1) => (Rect.Height - tallness * fit) * (upright switch { Align.Start => 0, Align.End => 1, _ => 0.5f });

    /// <summary>Where a letter starts: from the left and top of the rectangle, at the middle of its line. Only for texts that stand at the left.</summary>
    internal Vector2 PlaceOf(int index)
    {
        Compose(wraps ? Rect.Width : float.PositiveInfinity);
        var l = lines.Count - 1;
        while (l > 0 && lines[l].Start > index) l--;
        var line = lines[l];
        var x = line.Width;
        for (var i = line.First; i < line.End; i++)
            if (marks[i].Index >= index)
            {
                x = marks[i].X;
                break;
            }
        return new Vector2(x, RoomAbove() + line.Baseline - size * font.Middle);
    }

    /// <summary>Where a press puts the caret: before the letter of this index. The point is measured from the left and top of the rectangle.</summary>
    internal int IndexAt(Vector2 point)
    {
        Compose(wraps ? Rect.Width : float.PositiveInfinity);
        point.Y -= RoomAbove();
        var l = 0;
        while (l + 1 < lines.Count && point.Y > lines[l].Baseline - size * font.Middle + lines[l].Height / 2) l++;
        var line = lines[l];
        for (var i = line.First; i < line.End; i++)
            if (point.X < (marks[i].X + (i + 1 < line.End ? marks[i + 1].X : line.Width)) / 2) return marks[i].Index;
        if (l + 1 == lines.Count) return text.Length;
        // Before the break that ends the line.
        return lines[l + 1].Start - (text[lines[l + 1].Start - 1] is '\n' or ' ' ? 1 : 0);
    }

    // The mark in whose place dots end the line, or -1 when the line is shown whole.
    private int DotsAfter(int index, float width)
    {
        var line = lines[index];
        var hasNoRoomBelow = wraps && index + 1 < lines.Count && lines[index + 1].Baseline + size * 0.2f > Rect.Height + 1;
        if (line.Width <= width + 0.5f && !hasNoRoomBelow) return -1;
        var room = width - font.Find('…').Advance * size;
        var end = line.End;
        while (end > line.First && RightOf(end - 1) > room) end--;
        return end;
    }

    private float RightOf(int mark) => marks[mark].X + marks[mark].Letter.Advance * marks[mark].Size;

    // The lines under and through a letter, up to the next one.
    private void Rule(Brush brush, in Mark mark, int index, int end, in Line line, Vector2 at, float fit, Color tint)
    {
        var next = index + 1 < line.End && index + 1 < end ? marks[index + 1].X : mark.X + mark.Letter.Advance * mark.Size;
        var width = (next - mark.X) * fit;
        var thick = mark.Size * fit * 0.07f;
        if (mark.Underlined) brush.Box(at - new Vector2(0, thick * 2.4f), at + new Vector2(width, -thick * 1.4f), new Fill(tint));
        if (mark.Struck) brush.Box(at + new Vector2(0, mark.Size * fit * 0.3f), at + new Vector2(width, mark.Size * fit * 0.3f + thick), new Fill(tint));
    }
}
