using System.Globalization;
using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Rewards;
using Orvo.Game.Tasks.Records;
using Orvo.Game.Widgets;

namespace Orvo.Game.World.Collections;

/// <summary>Tells the server which collections the player has completed, and receives the prizes.</summary>
public sealed class CollectionsManager : MonoSingleton<CollectionsManager>, IFinds
{
    private const float SecondsOfPrize = 5;

    private bool isAsking;

    public static IReadOnlyCollection<CollectionConfig> Collections => CollectionSettings.Instance.collections.Values;

    /// <summary>Completed collections whose prize the player does not have yet.</summary>
    private static IEnumerable<CollectionConfig> Waiting =>
        Collections.Where(static collection => collection is { IsCompleteFromServer: false, ItemsCount: > 0, IsCompleteFromClient: true });

    public static CollectionConfig? GetConfigFromId(string? id) => id is null ? null : CollectionSettings.Instance.collections.GetValueOrDefault(id);

    /// <summary>The first unfinished collection with this prize, if the prize can't be bought.</summary>
    public static CollectionConfig? KeeperOf(string prize) =>
        Collections.FirstOrDefault(collection => collection.Reward.Value == prize && !collection.IsCompleteFromClient && !IsSold(prize));

    /// <summary>How many of the gears that are hidden on the maps the player has not found yet.</summary>
    public int GearsLeft => GetConfigFromId(TaskTable.Gears) is { } gears ? gears.ItemsCount - gears.CompletedItems : 0;

    /// <summary>Asks the server for the prizes of what the player has completed.</summary>
    public async Task CheckCompletedCollection()
    {
        if (isAsking || !Identity.Now.IsLoaded || Waiting.Select(static collection => collection.Id).ToArray() is not { Length: > 0 } ids) return;
        isAsking = true;
        try
        {
            var journal = Journal.Now;
            var answer = await ServerApi.Collection.CompleteCollections(ids);
            if (answer is not { Success: true, Data: { } completed })
            {
                Log.Warn($"The collections {string.Join(", ", ids)} wait for their prizes: {answer.Message}");
                return;
            }
            var news = completed.Except(journal.Collections).Select(GetConfigFromId).OfType<CollectionConfig>().ToList();
            journal.Collections = completed;
            // Another player may have signed in while the server was asked.
            if (news.Count > 0 && journal == Journal.Now) await Receive(news);
        }
        finally
        {
            isAsking = false;
        }
    }

    protected override void OnWake()
    {
        base.OnWake();
        Current<IFinds>.It = this;
        Locks.Register(LockedBy.Collection, static item => KeeperOf(item) is { } keeper ? new CollectionLock(keeper) : null, this);
        Door.Light(ScreenId.Collections, static () => Waiting.Any(), this);
        Identity.Loaded.Add(this, () => CheckCompletedCollection().ByItself());
        RecordsManager.MedalEarned.Add(this, () => CheckCompletedCollection().ByItself());
        Probes.Add("collections.complete", static () => Journal.Now.Collections.Count);
        CheckCompletedCollection().ByItself();
    }

    private static bool IsSold(string prize) => OrvoSettings.Economy.AvatarOffers is var offers
        && (IsSold(prize, offers.maleItems, "Male_") || IsSold(prize, offers.femaleItems, "Female_") || IsSold(prize, offers.animations, ""));

    private static bool IsSold(string prize, List<CustomizationItem> shelf, string owner) =>
        shelf.Exists(item => owner + item.id == prize && item.receivingType != ReceivingType.Collection);

    // Cars wait at the server and are fetched. For another prize that the player had already the server may have paid money, so his avatar's things and
    // his money are read anew.
    private static async Task Receive(List<CollectionConfig> completed)
    {
        foreach (var collection in completed.Where(static collection => collection.Reward.Type == RewardType.CarPack)) RewardProvider.Receive(collection.Reward);
        if (PlayfabController.instance is { } client)
        {
            await client.Refresh(client.GetCharacterData);
            await client.Refresh(client.GetUserVirtualCurrency);
        }
        foreach (var collection in completed)
            AnimationManager.instance?.ShowPopUpMessage(string.Format(CultureInfo.CurrentCulture, LocalizationService.Instance.GetTextByKey("collectionComplete"),
                collection.Name, RewardLook.Of(collection.Reward).Name), SecondsOfPrize);
    }
}

/// <summary>Locks an item that is the prize of a collection, and leads there.</summary>
internal sealed record CollectionLock(CollectionConfig Keeper) : ItemLock(LockedBy.Collection)
{
    public override string Hint => $"{LocalizationService.Instance.GetTextByKey("lockedCollection")}: {Keeper.Name}";

    public override Action Way => () => UiController.instance?.SwitchScreen(ScreenId.Collections, Keeper.Id);
}
