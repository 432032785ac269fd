using Orvo.Engine.Animation;

namespace Orvo.Engine.Ui;

/// <summary>One choice out of a list that opens over everything else.</summary>
public sealed class DropDown : Control
{
    private const float RowHeight = Theme.Touch;
    private const int MostRows = 7;
    private const float Narrowest = 340;

    private IReadOnlyList<string> options = [];
    private int value;
    private SceneObject? list;

    public Signal<int> Changed { get; } = new();

    /// <summary>
    /// The texts to choose from. If the new ones are fewer, the value may become the last of them, and no listener is told. An open list of other texts
    /// closes.
    /// </summary>
    public IReadOnlyList<string> Options
    {
        get => options;
        set
        {
            if (IsOpen && !value.SequenceEqual(options)) Close();
            options = value;
            this.value = Math.Clamp(this.value, 0, Math.Max(0, value.Count - 1));
            Show();
        }
    }

    /// <summary>Setting tells the listeners, once and only when it really changes.</summary>
    public int Value
    {
        get => value;
        set
        {
            if (this.value == value) return;
            SetSilently(value);
            Changed.Raise(this.value);
        }
    }

    /// <summary>Makes each row when the list opens, from its text, what a click does, and whether it is the chosen one.</summary>
    public Func<string, Action, bool, Button> MakeRow { get; set; } = static (text, choose, isChosen) => Kit.ListButton(text, choose, isChosen);

    public bool IsOpen => list.Alive() is not null;

    internal override bool IsInUse => IsOpen || base.IsInUse;

    internal Label Caption { get; set; } = null!;

    public void SetSilently(int value)
    {
        if (value < 0 || value >= Math.Max(1, options.Count)) throw new ArgumentOutOfRangeException(nameof(value));
        this.value = value;
        Show();
    }

    public void Close()
    {
        if (list.Alive() is not { } open) return;
        list = null;
        open.Destroy();
        if (Running) HoldFocus(this);
    }

    protected internal override void Activate()
    {
        if (IsOpen) Close();
        else if (options.Count > 0) Open();
        Answer(Feel.Click);
    }

    protected override void OnDisabled()
    {
        Close();
        base.OnDisabled();
    }

    private void Open()
    {
        if (Rect.Canvas is not { } canvas) return;
        var rect = Rect;
        var parent = canvas.Transform;
        var (left, low, width, height) = rect.Local;
        var corner = parent.PointToLocal(rect.Transform.PointToWorld(new Vector3(left, low, 0)));
        var (canvasLeft, canvasLow, canvasWidth, canvasHeight) = canvas.Rect.Local;
        var tall = Math.Min(options.Count, MostRows) * RowHeight + 16;
        // Below the field, or above it where the window ends.
        const float Gap = 6;
        const float Margin = 8;
        var fitsBelow = corner.Y - canvasLow - Gap - tall >= Margin;
        var top = fitsBelow ? corner.Y - canvasLow - Gap : Math.Min(corner.Y - canvasLow + height + Gap + tall, canvasHeight - Margin);

        Button? chosen = null;
        var rows = Kit.Column(0, 8);
        for (var i = 0; i < options.Count; i++)
        {
            var index = i;
            var row = MakeRow(options[i], () => Choose(index), i == value);
            if (i == value) chosen = row;
            rows.Holds(row);
        }
        // Choices may be longer than the field is wide.
        var wide = Math.Max(width, Narrowest);
        var view = Kit.Scroll(rows).Size(wide, tall).On(Theme.Raised, Theme.CardRadius, 2, catches: true);
        view.Object.Get<Image>()!.Edge = Theme.Accent;
        // Anything else that is pressed closes the list, and so does going back.
        var touchArea = Kit.New<TouchArea>("Options").Fill();
        var closer = touchArea.Object.Add<Button>(button => (button.GoesBack, button.ShowsState) = (true, false));
        closer.Clicked.Bind(_ => Close());
        list = touchArea.Object;
        canvas.Holds(touchArea.Holds(view.Pin(Place.BottomLeft, Math.Min(corner.X - canvasLeft, canvasWidth - wide - Margin), top - tall)));
        view.Rect.LayOutNow();
        if (chosen is null) return;
        view.Center(chosen.Rect, glide: false);
        HoldFocus(chosen);
        var group = view.Object.Add<Group>(made => made.Alpha = 0);
        Tween.Run(Theme.Quick, t => group.Alpha = t, group).InRealTime();
    }

    // On a canvas that takes no focus, keys do other things, such as taking pictures: they must not press anything here.
    private void HoldFocus(Control control)
    {
        if (Rect.Canvas is { TakesFocus: true }) Focus.Set(control);
    }

    private void Choose(int index)
    {
        Close();
        Value = index;
    }

    private void Show()
    {
        if (Caption is not null) Caption.Text = value < options.Count ? options[value] : "";
    }
}
