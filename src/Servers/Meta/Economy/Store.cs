using pexaDTO;

namespace Pexa.Servers;

/// <summary>Delivers what was bought in the test store or on the payment page.</summary>
static class Store
{
    /// <summary>A product of the store. It gives loot, the paid pass, or a subscription with daily loot for some
    /// days.</summary>
    /// <param name="SpareLoot">Is given instead of the pass when the player has the pass already.</param>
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

    /// <summary>Delivers a purchase. A receipt that the player has handed in before gives nothing more, but is answered
    /// as a success, so that the store can close it.</summary>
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

    /// <summary>Returns the parts of a player that purchases may change. All of them are filled, because the client
    /// would take a missing season for an empty one.</summary>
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

    /// <summary>Pays the daily loot of subscriptions for the days since the last payment, including days on which the
    /// player was offline.</summary>
    public static List<quibDTO.Order> PaySubscriptions(MetaCall call)
    {
        var today = call.Calendar.Day;
        var orders = new List<quibDTO.Order>();
        foreach (var (id, (left, paidOn)) in call.Notes.Subscriptions.ToArray())
        {
            // If the last payment seems to lie in the future, the machine's clock was ahead then. One day is paid.
            var passed = paidOn > today ? 1 : today - paidOn;
            var days = Math.Min(passed, left);
            if (days == 0)
                continue;
            call.Notes.Subscriptions[id] = new SubscriptionDays(left - days, today);
            var loot = call.Rules.Call<Loot>("subscriptionLoot", new { id, days });
            orders.Add(Orders.Create(call, AssetsChangeReason.InAppPurchase, loot));
        }
        return orders;
    }

    static void AddDays(MetaCall call, int id, int days)
    {
        var yesterday = call.Calendar.Day - 1;
        var own = call.Notes.Subscriptions.GetValueOrDefault(id) ?? new SubscriptionDays(0, yesterday);
        var paidOn = own.Left > 0 ? own.PaidOn : Math.Max(own.PaidOn, yesterday);
        call.Notes.Subscriptions[id] = new SubscriptionDays(own.Left + days, paidOn);
    }

    static List<quibDTO.Order> Deliver(MetaCall call, int id, InApp inApp)
    {
        var orders = new List<quibDTO.Order>();
        if (inApp.Loot != null)
            orders.Add(Orders.Create(call, AssetsChangeReason.InAppPurchase, inApp.Loot));
        if (inApp.Pass)
        {
            // A pass that was bought in a season that has just ended counts for the new season.
            if (Seasons.StartDay(call) is { } leftOver)
                orders.Add(leftOver);

            // A receipt can wait for a connection while the player buys the other pass. They have paid, so they get
            // loot instead.
            if (call.Player.FandraPassSeason.Paid && !inApp.Plus)
                orders.Add(Orders.Create(call, AssetsChangeReason.InAppPurchase, inApp.SpareLoot ?? new Loot()));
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
            AddDays(call, id, inApp.Days);
            orders.AddRange(PaySubscriptions(call));
        }
        return orders;
    }
}
