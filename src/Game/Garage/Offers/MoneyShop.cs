using Orvo.Game.Account;
using Orvo.Game.Widgets;
using Orvo.Online;
using Orvo.Online.Backend;

namespace Orvo.Game.Garage.Offers;

/// <summary>Buys for real money. The server hands out the goods.</summary>
internal static class MoneyShop
{
    /// <summary>Ends when the player's balances are known again, or with false after he was told what went wrong.</summary>
    public static async Task<bool> Buy(string product)
    {
        AnimationManager.instance?.ShowLoadingBar(true);
        try
        {
            await new TestShop(OnlineServices.Backend).Buy(product);
            await PlayfabController.instance!.GetUserVirtualCurrency();
            return true;
        }
        catch (BackendException problem)
        {
            AnimationManager.ShowRefusal(problem.Error.ErrorMessage);
            return false;
        }
        finally
        {
            AnimationManager.instance?.ShowLoadingBar(false);
        }
    }
}
