using Pexa.Meta.Operations;
using Pexa.Meta.State;
using Pexa.Servers;

namespace Pexa.Meta.Tests;

/// <summary>Steps that several tests of the economy need.</summary>
static class SessionEconomy
{
    public const int Gold = 1,
        Ruby = 2,
        Key = 7;

    public static long Balance(this Session session, int currency) => session.Player.GetCurrencyAmountByType(currency);

    public static void Grant(this Session session, pexaDTO.Loot loot) =>
        session.Run(new CheatCommand.CheatLootCommand(loot, false, default));

    public static void GrantPoints(this Session session, RoadmapType track, int points) =>
        session.Grant(
            new()
            {
                Points =
                {
                    new pexaDTO.RoadmapPoints { Type = (int)track, Amount = points },
                },
            }
        );

    public static void AcceptOrders(this Session session)
    {
        foreach (var order in session.Player.GetUnacceptedOrders().ToList())
            session.Run(new AccountCommand.AcceptOrder(order.Id));
    }

    /// <summary>Fails if the server doesn't arrive at the player that the client has now. Call it before anything is
    /// refused, because a refusal can make the client start over.</summary>
    public static void AssertAgrees(this Session session) =>
        Assert.Empty(PlayerDifferences.Between(session.Player.ToDto(), session.ServerPlayer));

    /// <summary>Runs a command that must fail, and returns the message of its error.</summary>
    public static string Refusal(this Session session, Kestro.Mediator.IObservableCommand command) =>
        Assert.ThrowsAny<InvalidOperationException>(() => session.Run(command)).Message;
}
