using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage.Rewards;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Roulettes;

/// <summary>The roulettes that are offered now, to go from one to another. A tick marks those in which everything is won.</summary>
public sealed class RoulettesList : Component
{
    private readonly Dictionary<string, (Toggle Button, Component Done)> buttons = [];
    private string open = "";

    /// <summary>Sent with the id of the roulette that the player chooses.</summary>
    public Signal<string> Chosen { get; } = new();

    /// <summary>The roulettes that are offered now, the greatest id first, so that a new one leads.</summary>
    public static IReadOnlyList<RouletteConfig> Offered =>
        [.. (Bonuses.Now.Roulettes?.GetEnabled() ?? []).OrderByDescending(static roulette => roulette.id, StringComparer.Ordinal)];

    public static string NameOf(RouletteConfig roulette) =>
        LocalizationService.Instance is var texts && texts.HasKey("roulette_" + roulette.id) ? texts.GetTextByKey("roulette_" + roulette.id) : roulette.id;

    /// <summary>The prize that stands for a roulette: its car, or else its first prize.</summary>
    public static RewardLook LookOf(RouletteConfig roulette) =>
        RewardLook.Of((roulette.slots.Find(static slot => slot.reward.Type == RewardType.CarPack) ?? roulette.slots[0]).reward);

    /// <summary>Whether every slot is won.</summary>
    public static bool IsCompleted(RouletteConfig roulette) => Bonuses.Now.RouletteProgress is { } progress && progress.TryGetById(roulette.id, out var own)
        && roulette.slots.TrueForAll(slot => own.claimedIds?.Contains(slot.id) == true);

    public static RoulettesList Make() => Row(16, name: "Roulettes").Object.Add<RoulettesList>();

    /// <summary>Marks the open roulette, and those in which everything is won. Call this only when the wheel stands, so that it tells nothing early.</summary>
    public void Show(string openId)
    {
        open = openId;
        if (!buttons.Keys.SequenceEqual(Offered.Select(static roulette => roulette.id))) Fill();
        foreach (var roulette in Offered)
        {
            var (button, done) = buttons[roulette.id];
            button.SetSilently(roulette.id == open);
            done.Object.Active = IsCompleted(roulette);
        }
    }

    private void Fill()
    {
        Object.DestroyChildren();
        buttons.Clear();
        foreach (var roulette in Offered)
        {
            var done = Sign(Icon.Check, Theme.Normal, Theme.Good, "Completed").Pin(Place.TopRight, -10, -10).Hidden();
            var picture = Picture(null, 150, 84, "Prize");
            var button = ChoiceCard(changed: _ => Choose(roulette.id), name: roulette.id, padding: (18, 12)).Holds(
                picture, Text(NameOf(roulette), Theme.Small, align: Align.Middle), done);
            buttons[roulette.id] = (button, done);
            this.Holds(button);
            Hang(picture, LookOf(roulette)).ByItself();
        }
    }

    private void Choose(string id)
    {
        if (id != open) Chosen.Raise(id);
        // If the player may not leave yet, the mark stays where it was.
        Show(open);
    }

    private static async Task Hang(Image picture, RewardLook look)
    {
        var waits = LoadingStripes.ForPicture();
        picture.Holds(waits);
        var taken = await look.GetPicture(picture);
        if (picture.IsDestroyed) return;
        waits.Object.Destroy();
        picture.Sprite = taken;
    }
}
