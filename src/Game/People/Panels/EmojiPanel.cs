using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.People.Panels;

/// <summary>In a car, the player sends emojis that show over it; on foot, his avatar dances, poses and waves. Closes when he drives on.</summary>
public sealed class EmojiPanel : Component, ITakesBack
{
    private const int Columns = 5;

    private readonly Emojis emojis = new();
    private readonly RecentChoices<string> outdoorFrequentAnimations = new("outFrequentAnimations");
    private PicturePicker<Choice> picker = null!;

    /// <summary>An emoji by its number, or something that an avatar does.</summary>
    private readonly record struct Choice(int Emoji, AnimationData? Animation)
    {
        public string Picture => Animation is { } move ? $"AnimationNew/Outdoor/{move.group}/{move.id}" : Emojis.PictureOf(Emoji);
    }

    public static EmojiPanel? instance { get; private set; }

    private static LerpCharacter? Player => MatchPeople.Instance?.Player;

    public static EmojiPanel Make()
    {
        // On the road it stays as it is, but the mouse over it counts as a look away from the road, and so keeps it open.
        var made = New<EmojiPanel>("Emojis").Hugging().Pin(Place.TopRight, -40, -120).QuietOnRoad(1);
        made.Holds(made.picker = PicturePicker<Choice>.Make(Columns, static choice => choice.Picture, made.Choose).Pin(Place.TopRight));
        return made.Size(made.picker.RectOf().Width, made.picker.RectOf().Height);
    }

    /// <summary>Opens the panel with what fits the moment, or closes it.</summary>
    public void OnEmojiSwipePanel()
    {
        if (Object.Active)
        {
            ClosePanel();
            return;
        }
        Object.Active = true;
        EyesOnRoad.LookAway();
        if (Player is { IsWalking: true }) OfferAnimations();
        else OfferEmojis();
    }

    public void ClosePanel() => Object.Active = false;

    public bool TakeBack()
    {
        var wasOpen = Object.Active;
        ClosePanel();
        return wasOpen;
    }

    protected override void OnWake() => instance = this;

    protected override void OnFrame()
    {
        if (EyesOnRoad.Are) ClosePanel();
    }

    protected override void OnDestroyed()
    {
        if (instance == this) instance = null;
    }

    private void OfferEmojis() => picker.Offer(emojis.FirstTab, [.. emojis.Sort().Select(static tab =>
        (tab.Sign, (IReadOnlyList<Choice>)tab.Choices.ConvertAll(static emoji => new Choice(emoji, null))))]);

    private void OfferAnimations()
    {
        var database = OrvoDatabase.Instance;
        var owned = database.SelectAnimationForType(OrvoDatabase.AnimationType.Outdoor, Wardrobe.Now.Owned?.AnimationDatas ?? [])
            .FindAll(move => database.GetCharacterAnimation(OrvoDatabase.AnimationType.Outdoor, move.group, move.id) is not null);
        // The numbers of the tabs below.
        const int LastChosen = 0, All = 4;
        picker.Offer(outdoorFrequentAnimations.IsEmpty ? All : LastChosen,
            (Icon.Clock, [.. outdoorFrequentAnimations.Items.Select(name => owned.Find(move => NameOf(move) == name)).OfType<AnimationData>().Select(Move)]),
            (Icon.Music, Of(CharacterAnimationGroup.Dance)), (Icon.Person, Of(CharacterAnimationGroup.Static)), (Icon.Smile, Of(CharacterAnimationGroup.Emoji)),
            (Icon.Grid, owned.ConvertAll(Move)));

        List<Choice> Of(CharacterAnimationGroup group) => owned.FindAll(move => move.group == group).ConvertAll(Move);
        static Choice Move(AnimationData move) => new(0, move);
    }

    private void Choose(Choice choice)
    {
        if (choice.Animation is { } move)
        {
            Player?.PlayAnimation(move.group, move.id);
            outdoorFrequentAnimations.Use(NameOf(move));
        }
        else
        {
            MatchCarSpawner.Instance?.PlayerCarLerpCar?.SendEmojiToOtherPlayers(choice.Emoji);
            emojis.Use(choice.Emoji);
        }
        ClosePanel();
    }

    private static string NameOf(AnimationData move) => $"{(int)move.group}_{move.id}";
}
