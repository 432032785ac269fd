using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Hud;

// What the match has come to: the player's place, his medal, and everybody's row.
public sealed partial class UIObject
{
    /// <summary>Stands for a place when there is a draw: nobody has reached anything, so nobody has won.</summary>
    public const int Draw = 99;

    private readonly Dictionary<string, PlayerFinishBar> playerLabelsInTable = [];
    private Medal awardedMedal;
    private int reachedPlace;
    private Flow tableWithPlayers = null!;
    private Label finishText = null!, trophyText = null!;
    // Two numbers, each followed by the caption that stands beside it.
    private Label finishTime = null!, TimePoints = null!;
    private Label recordTime = null!, recordTiCr = null!;
    // The headings of the table's last two columns.
    private Label infoTimeAndPoints = null!, infoGiveAway = null!;

    private static EndTexts Texts => GameManager.Modes[GameManager.Instance?.currentGameType ?? GameType.Race].EndTexts;

    /// <summary>Counts the player's medal, and shows it with what he had to do for it.</summary>
    public void ShowCup(Medal medal)
    {
        var room = RoomClient.Current.Room!.Properties;
        var mode = room.Get(RoomPropsKey.GAME_TYPE_KEY, GameType.Unknown);
        var isMedal = medal != Medal.None;
        if (isMedal) PlayfabController.ReportAppMetricaEvent("GetCupMultiplayer", "map", Scenes.Active.Name, "mode", (int)mode, "cup", medal.FromGold);
        Journal.Count(medal);
        ShowMedal(medal, isMedal ? GameManager.Modes[mode].Cup(room, medal) : "");
    }

    public void ShowMedal(Medal medal, string trophy)
    {
        (awardedMedal, trophyText.Text) = (medal, trophy);
        trophyText.Transform.Parent!.Object.Active = trophy.Length > 0;
    }

    /// <param name="place">From 0.</param>
    /// <param name="value">The player's time or points.</param>
    /// <param name="record">His best so far.</param>
    public void ShowResults(IReadOnlyList<EndPlayer> endPlayers, int place, int silver, int casePoints, float value, float record)
    {
        // While the player waited for the others, he may have opened the settings or thought of leaving.
        ClearRoad();
        Log.Info($"Results: place {place + 1} of {endPlayers.Count}, {silver} silver, {casePoints} case points.");
        ShowOutcome(place, value, record);
        // A player who is alone reads nothing of a draw.
        finishText.Object.Active = place != Draw || endPlayers.Count > 1;
        // Where there is a career, its panel comes first and then opens the results.
        if (Current<ICareerRewards>.It is null) StartTableFinishPanel();
    }

    /// <summary>Writes the captions and numbers of this kind of match.</summary>
    public void ShowOutcome(int place, float value, float record)
    {
        var texts = Texts;
        reachedPlace = place;
        finishText.Text = PlaceInWords(place);
        infoTimeAndPoints.Text = Say(texts.Value);
        infoGiveAway.Text = texts.Second.Length > 0 ? Say(texts.Second) : "";
        Write(TimePoints, finishTime, texts.Value, value);
        var isNewRecord = value > 0 && value == record;
        Write(recordTiCr, recordTime, isNewRecord && texts.Record.Length > 0 ? "newRecord" : texts.Record, record);
        recordTiCr.Color = isNewRecord ? Theme.Gold : Theme.Muted;

        void Write(Label caption, Label number, string key, float amount)
        {
            caption.Transform.Parent!.Object.Active = key.Length > 0 && texts.Write is not null;
            if (key.Length > 0) caption.Text = Say(key);
            if (texts.Write is { } write) number.Text = write(amount);
        }
    }

    /// <summary>1st, 2nd, 3rd, 4th place; the last ending serves all others.</summary>
    internal static string PlaceInWords(int place)
    {
        if (place == Draw) return $"<size=56>{Say("footballDraw")}</size>";
        var endings = Say("ordinalEndings").Split(' ');
        return $"{place + 1}<size=56>{endings[Math.Min(place, endings.Length - 1)]} {Say("position")}</size>";
    }

    /// <summary>Brings the rows into this order. A row is written anew only when its player has a new result.</summary>
    public void UpdateCommonGameEndTable(IReadOnlyList<EndPlayer> endPlayers)
    {
        for (var i = 0; i < endPlayers.Count; i++)
        {
            var player = endPlayers[i].player;
            if (!playerLabelsInTable.TryGetValue(player.UserId, out var row))
            {
                playerLabelsInTable[player.UserId] = row = AddRow();
                Current<IMatchLikes>.It?.AddHeart(player, row.Likes);
            }
            // The first result may be a guess, which the player's own message replaces.
            if (row.Shown != endPlayers[i])
            {
                row.Shown = endPlayers[i];
                row.UpdateInfo(player.IsLocal, !player.IsInactive, GameManager.Instance!.currentGameMode.MedalOf(endPlayers[i]), player.Name,
                    Texts.More(endPlayers[i]), Texts.Reached(endPlayers[i]), player.Properties.Get<bool>("premium"));
                if (Texts.Side(endPlayers[i]) is { } side) row.TeamColor = side == 0 ? PlayerLabel.Red : PlayerLabel.Blue;
            }
            row.Transform.SiblingIndex = i;
            row.UpdatePozition((GameManager.Instance!.currentGameMode.PlaceOf(endPlayers[i].player) + 1).ToString());
        }
        OfferWatching();
    }

    /// <summary>The table as it is read, for scripts.</summary>
    private string ReadTable() =>
        string.Join(", ", playerLabelsInTable.Values.OrderBy(static row => row.Transform.SiblingIndex).Select(static row => row.Read));

    public PlayerFinishBar AddRow()
    {
        var row = PlayerFinishBar.Make();
        tableWithPlayers.Holds(row);
        return row;
    }

    public void MarkDisconnected(RoomPlayer player)
    {
        playerLabelsInTable.GetValueOrDefault(player.UserId)?.UpdateInfoDisconnected();
        OfferWatching();
    }
}
