/*
 * Puts a field's text, hint, caret and selection on screen. Show fills the label, asks it where
 * the caret falls, moves label and caret graphic together so that this point stays in view, then
 * hands the indices to CaretLook. That one keeps them as its state and measures the same label
 * again whenever it draws, so its Label must be set before the first drawing.
 */
using Orvo.Engine.Graphics;

namespace Orvo.Engine.Ui;

/// <summary>Shows what a field holds, with caret and selection. A text that is too large moves so that the caret stays in sight.</summary>
internal sealed class TypedLook : Component
{
    public Label Shown { get; set; } = null!;
    public Label Hint { get; set; } = null!;
    public CaretLook Caret { get; set; } = null!;

    /// <summary>Breaks the text into lines, from the top down.</summary>
    public void InLines()
    {
        Shown.Wraps = Hint.Wraps = true;
        Shown.Upright = Hint.Upright = Align.Start;
    }

    public void Show(TextInput field, int caret, int anchor)
    {
        // One dot per character keeps the caret and anchor indices valid for a hidden text.
        Shown.Text = field.IsSecret ? new string('•', field.Text.Length) : field.Text;
        Hint.Object.Active = field.Text.Length == 0;
        var at = Shown.PlaceOf(caret);
        var room = Object.Get<Rect>()!.Size;
        if (room.X > 0)
        {
            // Typing starts from the present shift, so the text moves only as far as needed;
            // otherwise it returns to its beginning.
            var place = field.IsTyping ? Shown.Rect.Position : Vector2.Zero;
            var half = Shown.Size * Shown.LineHeight / 2;
            // The inner Max keeps the upper bound from falling below the lower one, where Clamp
            // would throw, if the room is lower than a line.
            if (field.HasLines) place.Y = Math.Max(0, Math.Clamp(place.Y, at.Y + half - room.Y, Math.Max(at.Y + half - room.Y, at.Y - half)));
            else place.X = Math.Min(0, Math.Clamp(place.X, -at.X, Math.Max(-at.X, room.X - at.X - 4)));
            Shown.Rect.Position = Caret.Rect.Position = place;
        }
        Caret.Set(field.IsTyping, caret, anchor);
    }
}

/// <summary>The caret and the selected part, drawn behind the letters.</summary>
internal sealed class CaretLook : Graphic
{
    private (bool Shows, int Caret, int Anchor, bool Lit) state;

    public Label Label { get; set; } = null!;

    /// <param name="shows">False while nobody writes: neither caret nor selection is drawn.</param>
    public void Set(bool shows, int caret, int anchor)
    {
        // Lit again with each call, so the caret is visible right after a change.
        state = (shows, caret, anchor, true);
        Redraw();
    }

    public void Blink(bool lit)
    {
        if (state.Lit == lit) return;
        state.Lit = lit;
        Redraw();
    }

    protected internal override void Draw(Brush brush)
    {
        if (!state.Shows) return;
        var (left, low, width, height) = Label.Rect.Local;
        var line = Label.Size * Label.LineHeight;
        var top = low + height;
        var (from, to) = (Label.PlaceOf(Math.Min(state.Caret, state.Anchor)), Label.PlaceOf(Math.Max(state.Caret, state.Anchor)));
        if (from != to)
        {
            var fill = new Fill(Theme.Accent.WithAlpha(0.45f));
            // One box per line; the half unit absorbs rounding from the repeated addition.
            for (var y = from.Y; y <= to.Y + 0.5f; y += line)
            {
                var start = y == from.Y ? from.X : 0;
                // Lines before the last are filled to the label's edge, at least 8 wide, so that
                // an empty line shows too.
                var end = MathF.Abs(y - to.Y) < 1 ? to.X : Math.Max(width, start + 8);
                brush.Box(new Vector2(left + start, top - y - line / 2), new Vector2(left + end, top - y + line / 2), fill);
            }
        }
        // Blinking hides only the caret; the selection is drawn already.
        if (!state.Lit) return;
        var at = Label.PlaceOf(state.Caret);
        brush.Box(new Vector2(left + at.X, top - at.Y - line * 0.42f), new Vector2(left + at.X + 3, top - at.Y + line * 0.42f), new Fill(Theme.Accent));
    }
}
