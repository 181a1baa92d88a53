/*
 * Sends a gacha roll to the server and brings the player state up to date with the answer.
 * Validate checks the currency first, GetRequestArgs then describes the button and the price, and
 * HandleResponse applies the result. Nothing in the state changes before the response is handled.
 */
using Pexa.Meta.Models.Gacha;

namespace Pexa.Meta.Operations;

public static class GachaCommand
{
    /// <summary>Rolls the gacha on the server. The loot arrives as an order, which the gacha screen shows and
    /// accepts.</summary>
    /// <param name="Price">The price of the roll; null if it is free.</param>
    public sealed record RollGachaCommand(int BannerId, int ButtonIndex, IReadOnlyList<pexaDTO.Currency>? Price)
        : IQueuedCommand
    {
        public RollGachaCommand(int bannerId, GachaRollSettings rollSettings, IReadOnlyList<pexaDTO.Currency>? price)
            : this(bannerId, rollSettings.ButtonIndex, price) { }

        /// <summary>
        /// Without a price the roll counts as free.
        /// </summary>
        public RollGachaCommand(GachaButton button, IReadOnlyList<pexaDTO.Currency>? price = null)
            : this(button.BannerId, button.ButtonIndex, price) { }

        public sealed class Handler(
            PlayerState state,
            IRegularlyReceivedOrdersCollection regularOrders,
            IARPCExecutor executor,
            IARPCErrorHandler errors
        ) : OnlineCommandHandler<RollGachaCommand, pexaDTO.RollGachaResponse>(executor, errors)
        {
            protected override MSP.Request Request => MSP.Request.ROLL_GACHA;

            /// <summary>
            /// A null price is treated as an empty list, here and in the request and the spending
            /// below, so a free roll needs no special case.
            /// </summary>
            protected override ValidationResult Validate(RollGachaCommand command) =>
                Require.That(state.State.IsEnoughCurrency(command.Price ?? []), "Not enough currency.");

            protected override IMessage GetRequestArgs(RollGachaCommand command) =>
                new pexaDTO.RollGachaRequest
                {
                    Button = new() { BannerId = command.BannerId, ButtonIndex = command.ButtonIndex },
                    Price = { command.Price ?? [] },
                };

            /// <summary>
            /// The banner, the free roll, the currency and the order are all updated inside one
            /// Change call.
            /// </summary>
            protected override void HandleResponse(pexaDTO.RollGachaResponse response, RollGachaCommand command) =>
                state.Change(player =>
                {
                    var updated = response.UpdatedBanner;
                    // The player's own banner entry is refilled from the server's version. If no
                    // entry has the id, this step does nothing.
                    foreach (var banner in player.GachaData.BannersList)
                        if (banner.Id == updated.Id)
                            PlayerConverter.FillGachaBanner(banner, updated);
                    // The player may have several free rolls of one button. This was the first.
                    foreach (var button in player.GachaData.FreeToTakeList)
                        if (button.BannerId == updated.Id && button.ButtonIndex == command.ButtonIndex)
                        {
                            // The entry is emptied and stays in the list. With two free rolls of
                            // the same button, the break leaves the second for a later roll.
                            PlayerConverter.FillEmptyGachaButton(button);
                            break;
                        }
                    // The amount taken is the price sent with the request, not a value from the
                    // response.
                    player.SpendCurrency(command.Price ?? []);
                    player.AddOrder(response.Order, regularOrders);
                });
        }
    }
}
