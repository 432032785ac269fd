using System.Globalization;
using Orvo.Engine.Animation;
using Orvo.Engine.Ui;

namespace Orvo.Game.Widgets;

public enum CellAlignment
{
    Left,
    Center,
    Right,
}

/// <summary>
/// A counter like that of an old car: each digit rolls through all digits between the old and the new one, the last digit first. Cells are kept,
/// so a longer number makes only those that are missing.
/// </summary>
public class RollingCounter : Component
{
    private const char BLANK = ' ';

    private readonly List<Label> _cells = [];
    private Rect _cellsRoot = null!;
    private long _value;
    private string _valueText = "0";
    private float _cellWidth;
    private float _rowHeight;
    private Color _color = Color.White;
    private Sequence? _sequence;

    /// <summary>Seconds in which a digit rolls to its new value.</summary>
    public float RollDuration { get; set; } = 0.18f;
    /// <summary>Seconds by which each digit begins after the one to its right.</summary>
    public float CellStagger { get; set; } = 0.03f;
    public Func<float, float> RollEase { get; set; } = Ease.OutQuart;

    /// <summary>Rolls on in slow motion and while the game is paused.</summary>
    public bool IgnoreTimeScale { get; set; } = true;

    public float FontSize { get; private set; } = Theme.Big;
    public CellAlignment Alignment { get; private set; } = CellAlignment.Center;

    public long Value => _value;

    /// <param name="size">The size of the font.</param>
    /// <param name="alignment">Which side of the number stays in place when it grows longer.</param>
    /// <param name="digits">How many digits there is room for.</param>
    public static RollingCounter Make(long value = 0, float size = Theme.Big, CellAlignment alignment = CellAlignment.Center, int digits = 4,
        string name = "Counter")
    {
        var counter = Kit.New<Mask>(name).Object.Add<RollingCounter>(made => (made.FontSize, made.Alignment) = (size, alignment));
        counter.Measure();
        counter.Size(counter._cellWidth * digits, counter._rowHeight);
        var side = alignment switch { CellAlignment.Left => Place.Left, CellAlignment.Right => Place.Right, _ => Place.Middle };
        counter._cellsRoot = Kit.Area(name: "cells").Pin(side);
        counter._cellsRoot.Pivot = Place.Left;
        counter._cellsRoot.Height = counter._rowHeight;
        counter.Holds(counter._cellsRoot);
        counter.SetValueInstant(value);
        return counter;
    }

    /// <summary>Rolls to a value; up for a larger one.</summary>
    public void SetValue(long value)
    {
        if (value == _value) return;
        if (!Running || RollDuration <= 0)
        {
            SetValueInstant(value);
            return;
        }
        _sequence?.Stop();
        ShowStatic(_valueText);
        var from = _valueText;
        var direction = value > _value ? 1 : -1;
        Store(value);
        Roll(from, _valueText, direction);
    }

    public void SetValueInstant(long value)
    {
        _sequence?.Stop();
        Store(value);
        ShowStatic(_valueText);
    }

    /// <summary>The rows between two characters: every digit on the way, else just the two.</summary>
    internal static string Column(char from, char to, int direction)
    {
        var rows = new List<char> { from };
        if (!char.IsAsciiDigit(from) || !char.IsAsciiDigit(to)) rows.Add(to);
        else
            while (rows[^1] != to) rows.Add((char)('0' + (rows[^1] - '0' + direction + 10) % 10));
        // Rolling down, new digits come from above.
        if (direction < 0) rows.Reverse();
        return string.Join('\n', rows);
    }

    private void Measure()
    {
        var digit = Template();
        digit.Text = "0";
        _cellWidth = digit.NaturalWidth ?? 0;
        _rowHeight = digit.NaturalHeight(float.PositiveInfinity) ?? 0;
        digit.Object.Destroy();
    }

    /// <summary>An empty cell.</summary>
    private Label Template()
    {
        var cell = Kit.Title("", FontSize, _color, Align.Middle);
        cell.Upright = Align.Start;
        return cell;
    }

    private void Store(long value)
    {
        _value = value;
        _valueText = value.ToString(CultureInfo.InvariantCulture);
    }

    private void Roll(string from, string to, int direction)
    {
        var width = Math.Max(from.Length, to.Length);
        var (old, next) = (from.PadLeft(width, BLANK), to.PadLeft(width, BLANK));
        PrepareCells(width);
        _sequence = new Sequence(this);
        for (var i = 0; i < width; i++)
        {
            if (old[i] == next[i])
            {
                ShowCell(i, old[i].ToString(), 0);
                continue;
            }
            var rows = Column(old[i], next[i], direction);
            // Each row is a character and a line break.
            var way = _rowHeight * (rows.Length / 2);
            var (start, end) = direction > 0 ? (0, way) : (way, 0f);
            ShowCell(i, rows, start);
            var cell = i;
            _sequence.Insert(CellStagger * (width - 1 - i), Tween.Run(RollDuration, t => PlaceCell(cell, Maths.LerpFree(start, end, t))).With(RollEase));
        }
        var (offset, goal) = (Offset(old), Offset(next));
        _cellsRoot.Position = new Vector2(offset, 0);
        if (offset != goal)
            _sequence.Insert(0, Tween.Run(RollDuration, t => _cellsRoot.Position = new Vector2(Maths.LerpFree(offset, goal, t), 0)).With(RollEase));
        if (IgnoreTimeScale) _sequence.InRealTime();
        _sequence.Then(() => ShowStatic(_valueText));
    }

    private void ShowStatic(string text)
    {
        _sequence = null;
        PrepareCells(text.Length);
        for (var i = 0; i < text.Length; i++) ShowCell(i, text[i].ToString(), 0);
        _cellsRoot.Position = new Vector2(Offset(text), 0);
    }

    private void PrepareCells(int count)
    {
        while (_cells.Count < count)
        {
            var cell = Template().Named($"Cell_{_cells.Count}").Pin(Place.Left).Width(_cellWidth);
            cell.Rect.Pivot = Place.TopLeft;
            _cells.Add(cell);
            _cellsRoot.Holds(cell);
        }
        for (var i = 0; i < _cells.Count; i++) _cells[i].Object.Active = i < count;
    }

    private void ShowCell(int index, string rows, float y)
    {
        var cell = _cells[index];
        cell.Text = rows;
        // The cell is as high as all its rows; those outside the window are not drawn.
        cell.Rect.Height = _rowHeight * (rows.Length / 2 + 1);
        PlaceCell(index, y);
    }

    // Without a shift upwards, the first row of the cell stands in the window.
    private void PlaceCell(int index, float up) => _cells[index].Rect.Position = new Vector2(_cellWidth * index, _rowHeight / 2 + up);

    // Leading blanks are no part of the number.
    private float Offset(string text)
    {
        var blanks = text.Length - text.TrimStart(BLANK).Length;
        return _cellWidth * Alignment switch
        {
            CellAlignment.Left => -blanks,
            CellAlignment.Right => -text.Length,
            _ => -(blanks + (text.Length - blanks) / 2f),
        };
    }
}
