using pexaDTO;

namespace Pexa.Servers;

/// <summary>Books what was bought in the test store or on the payment page.</summary>
static class Store
{
    /// <summary>A product gives loot, the paid pass, or a daily loot for some days.</summary>
    /// <param name="SpareLoot">In place of a pass that the player has already.</param>
    public sealed record InApp(
        string Product,
        double Dollars,
        Loot? Loot,
        bool Pass,
        bool Plus,
        int Days,
        Loot? DailyLoot,
        Loot? SpareLoot
    );

    public static InApp Find(MetaCall call, int id) =>
        call.Rules.Find<InApp>("inAppProduct", id) ?? throw new MetaError(RequestErrorCode.PurchaseIsNotValid);

    /// <summary>A receipt that the player has handed in before gives nothing more, and is answered as a success so that the store can
    /// close it.</summary>
    public static MakePurchaseResponse Buy(MetaCall call, int id, string receipt)
    {
        var inApp = Find(call, id);
        var purchases = call.Player.Purchases;
        var response = new MakePurchaseResponse();
        if (!purchases.Receipts.ContainsKey(receipt))
        {
            MetaError.Unless(call.Players.TryAddReceipt(receipt), RequestErrorCode.PurchaseIsNotValid);
            purchases.Receipts[receipt] = inApp.Product;
            purchases.PaymentsSum += inApp.Dollars;
            response.Orders.Add(Deliver(call, id, inApp));
            call.Count(Counters.Purchases);
            Promos.Refresh(call);
        }
        response.Subscriptions = purchases.Subscriptions;
        response.PurchaseDependent = Dependent(call.Player);
        return response;
    }

    /// <summary>Always whole: the client takes a missing season for an empty one.</summary>
    public static PurchaseDependent Dependent(Player player) =>
        new()
        {
            PromoOffers = player.Shop.Promos,
            PaymentsSum = player.Purchases.PaymentsSum,
            FandraPassSeason = player.FandraPassSeason,
        };

    public static int[] RunningSubscriptions(MetaCall call) =>
        [
            .. call
                .Player.Purchases.Subscriptions.Subscriptions_.Where(own => own.ExpirationDate > call.Now)
                .Select(own => own.InApp),
        ];

    /// <summary>What the running subscriptions give, once a day.</summary>
    public static List<quibDTO.Order> PaySubscriptions(MetaCall call)
    {
        var running = RunningSubscriptions(call);
        if (running.Length == 0 || call.Notes.SubscriptionDay == call.Calendar.Day)
            return [];
        call.Notes.SubscriptionDay = call.Calendar.Day;
        return
        [
            .. running.Select(id => Orders.Give(call, AssetsChangeReason.InAppPurchase, Find(call, id).DailyLoot!)),
        ];
    }

    static List<quibDTO.Order> Deliver(MetaCall call, int id, InApp inApp)
    {
        var orders = new List<quibDTO.Order>();
        if (inApp.Loot != null)
            orders.Add(Orders.Give(call, AssetsChangeReason.InAppPurchase, inApp.Loot));
        if (inApp.Pass)
        {
            // Bought in a season that has just ended, it counts for the new one.
            if (Seasons.StartDay(call) is { } leftOver)
                orders.Add(leftOver);

            // A receipt can wait for the connection while the other pass is bought. The money is gone, so it has to bring something.
            if (call.Player.FandraPassSeason.Paid && !inApp.Plus)
                orders.Add(Orders.Give(call, AssetsChangeReason.InAppPurchase, inApp.SpareLoot ?? new Loot()));
            else
                Seasons.OpenPaidTrack(call, inApp.Plus);
        }
        if (inApp.Days > 0)
        {
            var own = call.Player.Purchases.Subscriptions.Subscriptions_.FindOrAdd(
                own => own.InApp == id,
                () => new Subscription { InApp = id }
            );
            own.ExpirationDate = Math.Max(own.ExpirationDate, call.Now) + inApp.Days * TimeSpan.MillisecondsPerDay;
            orders.AddRange(PaySubscriptions(call));
        }
        return orders;
    }
}
