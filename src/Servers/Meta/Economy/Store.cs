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

    /// <summary>What subscriptions give for the days since they last paid. Days on which the player stayed away are paid too.</summary>
    public static List<quibDTO.Order> PaySubscriptions(MetaCall call)
    {
        CountDaysOfOldNotes(call);
        var today = call.Calendar.Day;
        var orders = new List<quibDTO.Order>();
        foreach (var (id, (left, paidOn)) in call.Notes.Subscriptions.ToArray())
        {
            // The machine's clock may have run ahead when the last day was paid.
            var passed = paidOn > today ? 1 : today - paidOn;
            var days = Math.Min(passed, left);
            if (days == 0)
                continue;
            call.Notes.Subscriptions[id] = new SubscriptionDays(left - days, today);
            var loot = call.Rules.Call<Loot>("subscriptionLoot", new { id, days });
            orders.Add(Orders.Give(call, AssetsChangeReason.InAppPurchase, loot));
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

    /// <summary>They have one day of payment for all subscriptions, and the rest follows from when each ends.</summary>
    static void CountDaysOfOldNotes(MetaCall call)
    {
        if (call.Notes.SubscriptionDay is not { } paidOn)
            return;
        call.Notes.SubscriptionDay = null;
        foreach (var own in call.Player.Purchases.Subscriptions.Subscriptions_)
        {
            var lastDay = call.Rules.Call<Calendar>("calendar", own.ExpirationDate).Day - 1;
            call.Notes.Subscriptions[own.InApp] = new SubscriptionDays(Math.Max(0, lastDay - paidOn), paidOn);
        }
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
            CountDaysOfOldNotes(call);
            AddDays(call, id, inApp.Days);
            orders.AddRange(PaySubscriptions(call));
        }
        return orders;
    }
}
