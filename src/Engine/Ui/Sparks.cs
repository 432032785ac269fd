using System.Runtime.InteropServices;
using Orvo.Engine.Graphics;

namespace Orvo.Engine.Ui;

/// <summary>Small pieces that fly through the interface: confetti over a prize, sparks, dust. They never catch touches.</summary>
public sealed class Sparks : Graphic
{
    private struct Piece
    {
        public Vector2 Place;
        public Vector2 Speed;
        public Color Color;
        public float Size;
        public float Angle;
        public float Spin;
        public float Age;
        public float Life;
    }

    private readonly List<Piece> pieces = [];
    private readonly Random random = new();
    private float due;

    /// <summary>New pieces each second; 0 only makes bursts.</summary>
    public float Rate { get; set; }

    /// <summary>Units a second.</summary>
    public Spread Speed { get; set; } = new(500, 1500);

    /// <summary>How wide they spread round <see cref="Direction"/>, in degrees.</summary>
    public float Width { get; set; } = 100;

    /// <summary>Where they fly at first, in degrees anticlockwise from the right.</summary>
    public float Direction { get; set; } = 90;
    public Spread Size { get; set; } = new(12, 26);
    public Spread Life { get; set; } = new(1.4f, 2.6f);
    public float Gravity { get; set; } = 1500;

    /// <summary>How much speed is lost each second, 0 to 1.</summary>
    public float Drag { get; set; } = 0.75f;

    /// <summary>Pieces tumble like paper; without it they are streaks along their way.</summary>
    public bool Tumbles { get; set; } = true;
    public IReadOnlyList<Color> Colors { get; set; } = [Theme.Accent, Theme.Gold, Theme.Info, Theme.Good, Theme.Premium, Color.White];

    protected internal override float Overhang => 3000;

    /// <summary>Throws many at once from the middle, or from a point beside it.</summary>
    public void Burst(int count = 80, Vector2 from = default)
    {
        for (var i = 0; i < count; i++) Throw(from);
    }

    public void Clear()
    {
        pieces.Clear();
        Redraw();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Clear();
    }

    protected override void OnFrame()
    {
        var time = Clock.RealFrameTime;
        for (due += Rate * time; due >= 1; due--) Throw(default);
        if (pieces.Count == 0) return;
        var kept = MathF.Pow(1 - Drag, time);
        foreach (ref var piece in CollectionsMarshal.AsSpan(pieces))
        {
            piece.Age += time;
            piece.Speed = piece.Speed * kept - new Vector2(0, Gravity * time);
            piece.Place += piece.Speed * time;
            piece.Angle += piece.Spin * time;
        }
        pieces.RemoveAll(static piece => piece.Age >= piece.Life);
        Redraw();
    }

    protected internal override void Draw(Brush brush)
    {
        var middle = Rect.Middle;
        foreach (ref readonly var piece in CollectionsMarshal.AsSpan(pieces))
        {
            var color = piece.Color.WithAlpha(piece.Color.A * Color.A * Math.Clamp((piece.Life - piece.Age) * 3, 0, 1));
            var angle = Tumbles ? piece.Angle : MathF.Atan2(piece.Speed.Y, piece.Speed.X);
            var way = new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * piece.Size / 2;
            // A turning piece of paper is seen now from its face, now from its edge.
            var width = Tumbles ? piece.Size * (0.12f + 0.5f * MathF.Abs(MathF.Sin(piece.Angle * 1.7f))) : piece.Size * 0.16f;
            brush.Line(middle + piece.Place - way, middle + piece.Place + way, width, color);
        }
    }

    private void Throw(Vector2 from)
    {
        var angle = (Direction + (random.NextSingle() - 0.5f) * Width) * Maths.ToRadians;
        pieces.Add(new Piece
        {
            Place = from,
            Speed = new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * Pick(Speed),
            Color = Colors[random.Next(Colors.Count)],
            Size = Pick(Size),
            Angle = random.NextSingle() * MathF.Tau,
            Spin = (random.NextSingle() - 0.5f) * 14,
            Life = Pick(Life),
        });
    }

    private float Pick(Spread spread) => Maths.LerpFree(spread.From, spread.To, random.NextSingle());
}
