using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Lobby.Screens;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.People.Panels;

/// <summary>At the wheel it sends emojis over the car, on foot it lets the avatar dance, pose and wave.</summary>
public sealed class EmojiPanel : Component
{
    private const int Columns = 5;
    private const float Cell = 104;

    private static readonly int[] Signs = [38, 39, 41, 48], Gestures = [6, 7, 9, 27, 28, 51];
    private static readonly int[] Faces = [.. Enumerable.Range(1, 52).Except(Signs).Except(Gestures)];

    private readonly RecentChoices<int> frequentEmoji = new("frequentEmoji");
    private readonly RecentChoices<string> outdoorFrequentAnimations = new("outFrequentAnimations");
    private readonly List<Button> tabs = [];
    private ListView<PictureButton> pictures = null!;
    private Label nothing = null!;
    private Flow head = null!;
    private List<Choice> choices = [];

    /// <summary>An emoji by its number, or something that an avatar does.</summary>
    private readonly record struct Choice(int Emoji, AnimationData? Animation)
    {
        public string Picture => Animation is { } move ? $"AnimationNew/Outdoor/{move.group}/{move.id}" : $"Emoji/emoji{Emoji}";
    }

    public static EmojiPanel? instance { get; private set; }

    private static LerpCharacter? Player => MatchPeople.Instance?.Player;

    public static EmojiPanel Make()
    {
        var made = New<EmojiPanel>("Emojis").OnPanel().Size(Columns * (Cell + 8) + 56, 520).Pin(Place.TopRight, -40, -140);
        return made.Holds(
            made.head = Row(10, 20).Pin(Place.Top).Width(Columns * (Cell + 8) + 16),
            (made.pictures = List(() => PictureButton.Make(made.Choose), made.Fill, rowHeight: Cell, columns: Columns, name: "Pictures")).View
                .Fill(24, 112, 24, 24),
            made.nothing = Text("", Theme.Normal, Theme.Muted, Align.Middle).Says("noAnimations").Wrapped().Fill(60, 160, 60, 60).Hidden());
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
        if (Player is { IsWalking: true }) OfferAnimations();
        else OfferEmojis();
    }

    public void ClosePanel() => Object.Active = false;

    protected override void OnWake() => instance = this;

    protected override void OnDestroyed()
    {
        if (instance == this) instance = null;
    }

    private void OfferEmojis()
    {
        var available = Social.Now.Popularity?.FirstOrDefault()?.GetAvailableEmojis() ?? [];
        Offer(frequentEmoji.IsEmpty ? 1 : 0,
            (Icon.Clock, Only(frequentEmoji.Items)), (Icon.Smile, Only(Faces)), (Icon.Like, Only(Gestures)), (Icon.Star, Only(Signs)),
            (Icon.Grid, Only(available)));

        List<Choice> Only(IEnumerable<int> wanted) => [.. wanted.Where(available.Contains).Select(static emoji => new Choice(emoji, null))];
    }

    private void OfferAnimations()
    {
        var database = OrvoDatabase.Instance;
        var owned = database.SelectAnimationForType(OrvoDatabase.AnimationType.Outdoor, Wardrobe.Now.Owned?.AnimationDatas ?? [])
            .FindAll(move => database.GetCharacterAnimation(OrvoDatabase.AnimationType.Outdoor, move.group, move.id) is not null);
        Offer(outdoorFrequentAnimations.IsEmpty ? 4 : 0,
            (Icon.Clock, [.. outdoorFrequentAnimations.Items.Select(name => owned.Find(move => NameOf(move) == name)).OfType<AnimationData>().Select(Move)]),
            (Icon.Music, Of(CharacterAnimationGroup.Dance)), (Icon.Person, Of(CharacterAnimationGroup.Static)), (Icon.Smile, Of(CharacterAnimationGroup.Emoji)),
            (Icon.Grid, owned.ConvertAll(Move)));

        List<Choice> Of(CharacterAnimationGroup group) => owned.FindAll(move => move.group == group).ConvertAll(Move);
        static Choice Move(AnimationData move) => new(0, move);
    }

    private void Offer(int first, params (string Sign, List<Choice> Choices)[] lists)
    {
        foreach (var tab in tabs) tab.Object.Destroy();
        tabs.Clear();
        for (var i = 0; i < lists.Length; i++)
        {
            var (number, shown) = (i, lists[i].Choices);
            tabs.Add(IconButton(lists[i].Sign, () => Show(number, shown), $"Tab {i + 1}").With(static tab => tab.TakesFocus = false));
            head.Holds(tabs[i]);
        }
        Show(first, lists[first].Choices);
    }

    private void Show(int number, List<Choice> shown)
    {
        for (var i = 0; i < tabs.Count; i++) tabs[i].Label!.Color = i == number ? Theme.Accent : Theme.Text;
        choices = shown;
        nothing.Object.Active = shown.Count == 0;
        pictures.Count = shown.Count;
        pictures.Refresh();
    }

    private void Fill(PictureButton button, int place) => button.Show(place, choices[place].Picture);

    private void Choose(int place)
    {
        if (choices[place].Animation is { } move)
        {
            Player?.PlayAnimation(move.group, move.id);
            outdoorFrequentAnimations.Use(NameOf(move));
        }
        else
        {
            MatchCarSpawner.Instance?.PlayerCarLerpCar?.SendEmojiToOtherPlayers(choices[place].Emoji);
            frequentEmoji.Use(choices[place].Emoji);
        }
        ClosePanel();
    }

    private static string NameOf(AnimationData move) => $"{(int)move.group}_{move.id}";

    private sealed class PictureButton : Component
    {
        private LatePicture picture = null!;
        private Button button = null!;
        private int place;

        public static PictureButton Make(Action<int> choose)
        {
            var made = New<PictureButton>("Choice").Size(Cell, Cell);
            made.button = CardButton(() => choose(made.place)).Fill();
            made.button.TakesFocus = false;
            return made.Holds(made.button.Holds(made.picture = LatePicture.Make(Cell - 16, Cell - 16).Pin(Place.Middle)));
        }

        public void Show(int number, string path)
        {
            (place, button.Object.Name) = (number, path[(path.LastIndexOf('/', path.LastIndexOf('/') - 1) + 1)..]);
            picture.Path = path;
        }
    }
}
