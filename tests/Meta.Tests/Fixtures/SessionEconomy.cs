using Pexa.Meta.Operations;
using Pexa.Meta.State;
using Pexa.Servers;

namespace Pexa.Meta.Tests;

/// <summary>Steps that tests of the economy share.</summary>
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

    /// <summary>The server comes to the player that the client has now, before a refusal could make it start over.</summary>
    public static void AssertAgrees(this Session session) =>
        Assert.Empty(PlayerDifferences.Between(session.Player.ToDto(), session.ServerPlayer));

    /// <summary>The message of the error that a command ends in.</summary>
    public static string Refusal(this Session session, Kestro.Mediator.IObservableCommand command) =>
        Assert.ThrowsAny<InvalidOperationException>(() => session.Run(command)).Message;
}
