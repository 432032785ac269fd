using Orvo.Engine.Ui;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Tasks.Panels;

/// <summary>The members of a party and how each of them does while their task runs.</summary>
public sealed class MembersPanel : Component
{
    private readonly Dictionary<LerpCar, (Component Row, Label Text, Label Voice)> rows = [];

    internal static MembersPanel Make() => Column(4, name: "Party").Width(330).Object.Add<MembersPanel>();

    /// <param name="tell">The text after a member's name, and its colour.</param>
    public void Show(IReadOnlyList<LerpCar> members, Func<LerpCar, (string Text, Color Color)> tell)
    {
        foreach (var gone in rows.Keys.Where(car => !members.Contains(car)).ToArray())
        {
            rows[gone].Row.Object.Destroy();
            rows.Remove(gone);
        }
        foreach (var car in members)
        {
            if (!rows.TryGetValue(car, out var row)) row = rows[car] = Add(car);
            var (text, color) = tell(car);
            if (row.Text.Text != text) row.Text.Text = text;
            row.Text.Color = color;
            row.Row.Transform.ToLast();
        }
    }

    // Marks in these rows who is speaking, so that the list of voices need not be shown.
    protected override void OnFrame()
    {
        foreach (var (car, row) in rows)
        {
            var voice = car.Owner is { } owner ? GameManager.Instance?.VoiceOf(owner) : null;
            var speaks = voice is { SpeechDetected: true };
            if (row.Voice.Object.Active != speaks) row.Voice.Object.Active = speaks;
            if (speaks) row.Voice.Text = voice!.IsMuted ? Icon.Mute : Icon.Sound;
        }
    }

    private (Component, Label, Label) Add(LerpCar car)
    {
        var text = Title("", Theme.Small);
        var voice = Sign("", Theme.Small, Theme.Accent);
        var row = Row(12, (14, 4), name: "Member").On(HudLook.Glass, Theme.CardRadius).Holds(
            Text(PlayerLabel.NameOf(car), Theme.Small, car.IsMine ? Theme.Accent : Theme.Text).With(static label => (label.Plain, label.Overflow) = (true, Overflow.Dots))
                .Width(120).Grow(),
            voice.Hidden(),
            text);
        this.Holds(row);
        return (row, text, voice);
    }
}
