/*
 * Changes what the player owns and what the shop offers: currencies, loot, pending orders,
 * customizations and promo offers. Each command is a record with the input, and its nested Handler
 * turns that into a request message in GetRequestArgs. Where the server answers with a part of the
 * player, Apply writes that part into the local player. Handlers based on PlayerCheatHandler
 * define just the request, because their answer is a whole player. The values written come from
 * the answer, not from the command.
 */
using Google.Protobuf.WellKnownTypes;

namespace Pexa.Meta.Operations;

/// <summary>Commands that change a tester's own player. The server refuses them for everybody else.</summary>
public static partial class CheatCommand
{
    public sealed record AddCurrency(int Type, long Count) : IQueuedCommand
    {
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errorHandler, PlayerState state)
            : CheatHandler<AddCurrency, pexaDTO.CheatCurrencies>(
                executor,
                errorHandler,
                state,
                MSP.Request.CHEAT_CURRENCIES
            )
        {
            /// <summary>
            /// The braces after Currencies add to the list that the message already owns; no new
            /// list is assigned, since protobuf's repeated fields have no setter.
            /// </summary>
            protected override IMessage GetRequestArgs(AddCurrency command) =>
                new pexaDTO.CheatCurrencies
                {
                    Currencies =
                    {
                        new pexaDTO.Currency { Type = command.Type, Amount = command.Count },
                    },
                };

            /// <summary>
            /// Takes the currencies from the answer and doesn't add Count locally. If the command
            /// asks for 50 and the server reports 150, then 150 is what gets filled in.
            /// </summary>
            protected override void Apply(Player player, pexaDTO.CheatCurrencies response, AddCurrency command) =>
                PlayerConverter.FillCurrencies(player, response.Currencies);
        }
    }

    /// <summary>
    /// Pending and the reason go to the server unchanged; nothing here branches on them.
    /// </summary>
    public sealed record CheatLootCommand(
        pexaDTO.Loot Loot,
        bool Pending,
        pexaDTO.AssetsChangeReason AssetsChangeReason
    ) : IQueuedCommand
    {
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errorHandler, PlayerState state)
            : PlayerCheatHandler<CheatLootCommand>(executor, errorHandler, state, MSP.Request.CHEAT_CHARGE_LOOT)
        {
            protected override IMessage GetRequestArgs(CheatLootCommand command) =>
                new pexaDTO.CheatChargeLootRequest
                {
                    Loot = command.Loot,
                    Pending = command.Pending,
                    Reason = command.AssetsChangeReason,
                };
        }
    }

    /// <summary>
    /// UpdateState decides just what happens to the answer. The request itself is the same in both
    /// cases.
    /// </summary>
    public sealed record AddPendingOrderCheat(int Count, bool UpdateState) : IQueuedCommand
    {
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errorHandler, PlayerState state)
            : CheatHandler<AddPendingOrderCheat, quibDTO.PendingOrders>(
                executor,
                errorHandler,
                state,
                MSP.Request.CHEAT_PENDING_ORDER
            )
        {
            /// <summary>
            /// A request has to be a protobuf message, so the plain number is wrapped in an
            /// Int32Value.
            /// </summary>
            protected override IMessage GetRequestArgs(AddPendingOrderCheat command) =>
                new Int32Value { Value = command.Count };

            protected override void Apply(Player player, quibDTO.PendingOrders response, AddPendingOrderCheat command)
            {
                // With UpdateState false the server still gets the request, but its answer is
                // dropped and this command leaves the local PendingOrders as they were. With true,
                // the orders are sorted before they are filled in, so the sorted order is the one
                // that reaches the player's list.
                if (command.UpdateState)
                    PlayerConverter.FillOrders(
                        player.PendingOrders,
                        [.. PendingOrdersHelper.SortOrders(response.Orders)]
                    );
            }
        }
    }

    public sealed record UnlockCustomizationCheatCommand(pexaDTO.CustomizationType Type, int Id) : IQueuedCommand
    {
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errorHandler, PlayerState state)
            : PlayerCheatHandler<UnlockCustomizationCheatCommand>(
                executor,
                errorHandler,
                state,
                MSP.Request.CHEAT_CUSTOMIZATION
            )
        {
            /// <summary>
            /// Type and Id are sent as a pair and aren't checked here against the known
            /// customizations.
            /// </summary>
            protected override IMessage GetRequestArgs(UnlockCustomizationCheatCommand command) =>
                new pexaDTO.CheatCustomizationRequest { Type = command.Type, Id = command.Id };
        }
    }

    /// <summary>
    /// Both levels travel in one request and apply to the content as a whole; there is no hero id
    /// to limit them.
    /// </summary>
    public sealed record CheatUnlockAllContent(int HeroesLevel, int PrestigeLevel) : IQueuedCommand
    {
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errorHandler, PlayerState state)
            : PlayerCheatHandler<CheatUnlockAllContent>(executor, errorHandler, state, MSP.Request.CHEAT_ALL_CONTENT)
        {
            protected override IMessage GetRequestArgs(CheatUnlockAllContent command) =>
                new pexaDTO.CheatAllContentRequest
                {
                    HeroLevel = command.HeroesLevel,
                    PrestigeLevel = command.PrestigeLevel,
                };
        }
    }

    /// <summary>
    /// One request carries both the reset flag and a promo to add. AddPromo is filled whatever
    /// Reset says, so ID, Lifetime and Versus are sent along with a reset too.
    /// </summary>
    public sealed record CheatPromoOffer(int ID, int Lifetime, bool Versus, bool Reset) : IQueuedCommand
    {
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errorHandler, PlayerState state)
            : CheatHandler<CheatPromoOffer, pexaDTO.PromoOffers>(executor, errorHandler, state, MSP.Request.CHEAT_PROMO)
        {
            /// <summary>
            /// Lifetime is in seconds: a promo for one hour needs 3600.
            /// </summary>
            protected override IMessage GetRequestArgs(CheatPromoOffer command) =>
                new pexaDTO.CheatPromoOffersRequest
                {
                    Reset = command.Reset,
                    AddPromo = new()
                    {
                        Id = command.ID,
                        LifetimeSeconds = command.Lifetime,
                        ApplyVersus = command.Versus,
                    },
                };

            /// <summary>
            /// Hands over just the Promos of the shop, because the answer holds no other shop data.
            /// CheatRefreshShop, in contrast, fills the shop from a full Shop answer.
            /// </summary>
            protected override void Apply(Player player, pexaDTO.PromoOffers response, CheatPromoOffer command) =>
                PlayerConverter.FillPromoOffers(player.Shop.Promos, response);
        }
    }

    public sealed record CheatRefreshShop : IQueuedCommand
    {
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errorHandler, PlayerState state)
            : CheatHandler<CheatRefreshShop, pexaDTO.Shop>(
                executor,
                errorHandler,
                state,
                MSP.Request.CHEAT_REFRESH_SHOP
            )
        {
            /// <summary>
            /// The command has no input, so the message is sent with its default values.
            /// </summary>
            protected override IMessage GetRequestArgs(CheatRefreshShop command) => new pexaDTO.CheatRefreshShop();

            protected override void Apply(Player player, pexaDTO.Shop response, CheatRefreshShop command) =>
                PlayerConverter.FillShop(player.Shop, response);
        }
    }
}
