using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shell.Training;

/// <summary>On the way into a match, tells how its game is played, if there is a text about it.</summary>
public sealed class TutorialOpener : Component
{
    private Component card = null!;
    private Image picture = null!;
    private Label heading = null!;
    private Label aim = null!;
    private Label way = null!;

    public static TutorialOpener Make()
    {
        var made = New<TutorialOpener>("Game information").Fill();
        return made.Holds(made.card = Row(48, (56, 48)).OnPanel().Width(1240).Pin(Place.Middle, 0, 60).Holds(
            made.picture = Picture(null, 420, 420, "infoGameMode"),
            Column(24).Grow().Holds(
                made.heading = Title(size: Theme.Big, name: "mode"),
                Explained(Icon.Flag, made.aim = Text(size: Theme.Caption, name: "text_1").Wrapped()),
                Explained(Icon.Bolt, made.way = Text(size: Theme.Caption, name: "text_2").Wrapped()))).Hidden());
    }

    /// <summary>Shows the card of a game, by its name.</summary>
    public void Show(string name)
    {
        var texts = LocalizationService.Instance;
        picture.Sprite = Assets.Load<Sprite>($"InfoGameMode/info{name}") ?? Assets.Load<Sprite>($"Markers/{name}");
        picture.Object.Active = picture.Sprite is not null;
        heading.Text = texts.GetTextByKey($"{name}Info");
        aim.Text = texts.GetTextByKey($"{name}Info_1");
        way.Text = texts.GetTextByKey($"{name}Info_2");
        card.Object.Active = true;
    }

    protected override void OnStart()
    {
        if (RoomClient.Current.Room is not { } room) return;
        // A game is explained once somebody has written how it is played.
        var name = OrvoSettings.Instance.MiniGameCards.GetValueOrDefault(room.Properties.Get("miniGame", ""), $"{room.Properties.Get("mode", GameType.Unknown)}");
        if (LocalizationService.Instance.HasKey(name + "Info_1")) Show(name);
    }

    private static Component Explained(string sign, Label text) => Row(24, across: Align.Start).Holds(Sign(sign, Theme.Title, Theme.Accent), text.Grow());
}
