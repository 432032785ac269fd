using Orvo.Contract.Social;
using Orvo.Game.Base;
using Orvo.Game.Progression.Careers;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;

namespace Orvo.Game.Clans.Joining;

/// <summary>
/// Clans to join: first those that suit the player, then what he searches for. <see cref="Contests.FindOpponentScreen"/> derives from it, to find clans to
/// challenge.
/// </summary>
[OnScreens(ScreenId.ClanSearch)]
public partial class FindClanScreen : Component, IScreenPart
{
    private const int RecommendedPageSize = 5;

    /// <summary>If no more clans than this suit the player, he is shown all clans.</summary>
    private const int FewRecommended = 3;

    /// <summary>The next page is asked for this many rows before the end of the list.</summary>
    private const int Ahead = 3;

    /// <summary>Seconds after the last change of a slider until the search begins.</summary>
    private const float Patience = 0.5f;

    private readonly List<Clan> found = [];
    private ClanFilter filter = new();
    /// <summary>By this the server knows where its last answer ended; none when no more clans follow.</summary>
    private string? next;
    /// <summary>So far only clans that suit the player are asked for; the page after them brings all others.</summary>
    private bool isRecommended;
    /// <summary>The player has searched or changed the filter: an empty list is then his own choice.</summary>
    private bool isNarrowed;
    private bool isLoadingMore;
    /// <summary>The list begins with clans that suit the player.</summary>
    private bool isForPlayer;
    /// <summary>The number of the last search. Answers to older ones are thrown away.</summary>
    private int search;
    private IDisposable? delayedSearch;

    private static (float Low, float High) AllRanks => ((float)RankRarity.Empty, (float)RankRarity.Top);
    private static SocialServices Services => SocialServices.Now;

    /// <summary>Whether the player looks for a clan to join, and not for one to challenge. He is then shown first what suits him, and full clans only if he asks.</summary>
    protected virtual bool IsToJoin => true;

    protected virtual int PageSize => 10;

    public void Open(ScreenVisit visit)
    {
        filter = new() { IncludeFull = FilterParam<bool>.WithValue(!IsToJoin) };
        ResetFilter();
        Recommend();
    }

    /// <summary>What clans must be like to suit a player of this career level.</summary>
    internal static ClanFilter RecommendedFilter(ClanConfig config, int careerLevel, bool isSeasonActive) => new()
    {
        Level = FilterParam<RangeValue<int>>.WithValue(config.GetRecommendedClanLevel(careerLevel)),
        IncludeFull = FilterParam<bool>.WithValue(false),
        Visibility = FilterParam<ClanVisibility>.WithValue(ClanVisibility.Open),
        SeasonRank = isSeasonActive ? FilterParam<RangeValue<int>>.WithValue(config.GetRecommendedClanRank()) : FilterParam<RangeValue<int>>.Empty(),
        MembersPercentage = FilterParam<float>.WithValue(config.MinRecommendedPercentage),
    };

    private void Recommend()
    {
        (isRecommended, isNarrowed) = (IsToJoin, false);
        page.Load();
    }

    private void Search()
    {
        delayedSearch?.Dispose();
        (isRecommended, isNarrowed) = (false, true);
        page.Load();
    }

    /// <summary>Searches after a moment: the player may still be moving the slider.</summary>
    private void SearchSoon()
    {
        delayedSearch?.Dispose();
        delayedSearch = After(Patience, Search);
    }

    private async Task<bool> Load()
    {
        var asked = ++search;
        isLoadingMore = false;
        next = null;
        if (isRecommended)
        {
            var suiting = await Ask(RecommendedFilter(Services.MetaData.ClanConfig, CareerManager.Now.Level, Services.Season.IsSeasonActive.CurrentValue), RecommendedPageSize);
            if (asked != search || IsDestroyed) return true;
            if (suiting.IsFailure) return false;
            if (suiting.Values!.Count > FewRecommended)
            {
                isForPlayer = true;
                Show(suiting.Values);
                return true;
            }
            isRecommended = false;
        }
        isForPlayer = false;
        var answer = await Ask(filter, PageSize);
        if (asked != search || IsDestroyed) return true;
        if (answer.IsFailure) return false;
        next = answer.ContinuationToken;
        Show(answer.Values!);
        return true;
    }

    /// <summary>The next page; below the recommended clans stand all others.</summary>
    private async Task LoadMore()
    {
        if (isLoadingMore || !(isRecommended || !string.IsNullOrEmpty(next))) return;
        var asked = search;
        isLoadingMore = true;
        var answer = await Ask(filter, PageSize, next);
        if (asked != search || IsDestroyed) return;
        isLoadingMore = false;
        if (answer.Error is { } problem)
        {
            Log.Info($"No more clans: {problem.Message}");
            return;
        }
        (next, isRecommended) = (answer.ContinuationToken, false);
        Show([.. found, .. answer.Values!.Except(found)], isMore: true);
    }

    protected virtual ClanRow MakeRow() => ClanRow.Make(static clan => AboutClan.Open(clan.Id));

    protected virtual void Show(ClanRow row, Clan clan) => row.Show(clan);

    private static Task<SearchingResult<Clan>> Ask(ClanFilter wanted, int size, string? token = null) =>
        Services.Clan.GetClansDetailByFilter(wanted, ClanConstraints.ForList, size, token);

    /// <param name="isMore">The list goes on from where the player has scrolled to; otherwise it begins anew.</param>
    private void Show(IReadOnlyList<Clan> clans, bool isMore = false)
    {
        if (!isMore) rows.View.ToStart();
        found.Clear();
        found.AddRange(clans.Where(static clan => clan != Services.Clan.UserClan.CurrentValue));
        rows.Count = found.Count;
        nobody.Object.Active = found.Count == 0;
        whyNobody.Says((IsToJoin, isNarrowed) switch
        {
            (true, true) => "noClansFound",
            (true, false) => "noClansYet",
            (false, true) => "noOpponentsFound",
            (false, false) => "noOpponentsYet",
        });
        count.Text = isForPlayer ? ClanLabels.Say("clansForYou") : $"{ClanLabels.Say("results")}: {found.Count}{(string.IsNullOrEmpty(next) ? "" : "+")}";
    }

    private void Fill(ClanRow row, int place)
    {
        Show(row, found[place]);
        if (place >= found.Count - Ahead) LoadMore().ByItself("More clans");
    }

    private void TypeName(string typed)
    {
        filter.Signature = typed.Length == 0 ? FilterParam<string>.Empty() : FilterParam<string>.WithValue(typed);
        searchButton.Usable = typed.Length > 0;
        if (typed.Length == 0) Recommend();
    }

    private void ChooseRegion(int option)
    {
        // The first option stands for any country.
        filter.Region = option > 0 ? FilterParam<string>.WithValue(countries.IdAt(option - 1)) : FilterParam<string>.Empty();
        Search();
    }

    private void ChooseFull(bool isOn)
    {
        filter.IncludeFull = FilterParam<bool>.WithValue(isOn);
        Search();
    }

    private void ChooseClosed(bool isOn)
    {
        filter.Visibility = isOn ? FilterParam<ClanVisibility>.Empty() : FilterParam<ClanVisibility>.WithValue(ClanVisibility.Open);
        Search();
    }

    private void ChooseLevels((float Low, float High) range)
    {
        levelsText.Text = $"{range.Low} – {range.High}";
        filter.Level = range == levels.Ends ? FilterParam<RangeValue<int>>.Empty() : FilterParam<RangeValue<int>>.WithValue(new((int)range.Low, (int)range.High));
        SearchSoon();
    }

    private void ChooseRanks((float Low, float High) range)
    {
        ranksText!.Text = WriteRanks(range);
        filter.SeasonRank = range == AllRanks ? FilterParam<RangeValue<int>>.Empty() : FilterParam<RangeValue<int>>.WithValue(new((int)range.Low, (int)range.High));
        SearchSoon();
    }

    private static string WriteRanks((float Low, float High) range)
    {
        return range.Low == range.High ? Name(range.Low) : $"{Name(range.Low)} – {Name(range.High)}";

        static string Name(float rarity) => (RankRarity)rarity switch
        {
            RankRarity.Empty => ClanLabels.Say("firstRank"),
            RankRarity.Top => ClanLabels.Say("TopRank"),
            var metal => ClanLabels.Say(metal.ToString()),
        };
    }
}
