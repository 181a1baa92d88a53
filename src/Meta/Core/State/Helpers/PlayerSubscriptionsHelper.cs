namespace Pexa.Meta.State;

public static class PlayerSubscriptionsHelper
{
    public static List<Subscription> GetSubscriptions(this Player player) =>
        [.. player.Purchases.Subscriptions.Subscriptions_List.Where(subscription => !subscription.IsEmpty())];
}
