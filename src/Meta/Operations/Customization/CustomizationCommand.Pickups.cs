/*
 * Equips a pickup skin as an offline command. Handle writes the choice into one of the player's
 * slots, and GetOfflineRequest sends it to the server; both build it with Choice, so the two sides
 * get the same type and skin.
 */
using Pexa.Meta.Models.Customization;

namespace Pexa.Meta.Operations;

public static partial class CustomizationCommand
{
    public sealed record ChangePickupCustomizationCommand(PickupModel Pickup) : ICommand
    {
        public sealed class Handler(IOfflineModificationCommitter committer, PlayerState playerState)
            : OfflineCommandHandler<ChangePickupCustomizationCommand>(committer, playerState)
        {
            protected override bool Validate(ChangePickupCustomizationCommand request, Player state) =>
                Require.OrLog(state.CanWear(request.Pickup), $"Pickup {request.Pickup.Id} is locked");

            protected override void Handle(ChangePickupCustomizationCommand request, Player newState)
            {
                var slots = newState.PlayerCustomization.PickupsList;
                // A slot that already holds this type of pickup is reused, so the type doesn't
                // take up two slots. Otherwise the last empty slot is taken, and if none is empty,
                // slot 0 is overwritten. The fallback slots[0] is evaluated even when an empty
                // slot exists, so the list needs at least one entry.
                var slot =
                    slots.Find(equipped => equipped.Pickup == request.Pickup.PickupType)
                    ?? slots.LastOrDefault(EmptyHelper.IsEmpty, slots[0]);
                PlayerConverter.FillPickupCustomization(slot, Choice(request));
            }

            protected override MSP.Request GetOfflineRequest(
                ChangePickupCustomizationCommand request,
                Player state,
                out IMessage message
            )
            {
                message = Choice(request);
                return MSP.Request.CHANGE_PICKUP_SKIN;
            }

            static pexaDTO.PickupCustomization Choice(ChangePickupCustomizationCommand request) =>
                new() { Pickup = request.Pickup.PickupType, Skin = request.Pickup.Id };
        }
    }
}
