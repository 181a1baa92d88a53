/*
 * Puts an emoji or taunt on a position of the player's customization wheel, or clears a position.
 * Each command has an offline handler with the same three parts: Validate accepts or refuses the
 * command, Handle edits the wheel in the player state, and GetOfflineRequest builds the message
 * that tells the server of the same change. The wheel is a list of entries that carry their own
 * Position, so a slot is found by searching and not by index.
 */
using Int32Value = Google.Protobuf.WellKnownTypes.Int32Value;

namespace Pexa.Meta.Operations;

public static partial class CustomizationCommand
{
    public sealed record SetCustomizeToWheelSlotCommand(
        int SlotId,
        int CustomizationId,
        CustomizationWheelType CustomizationType
    ) : ICommand
    {
        public sealed class Handler(IOfflineModificationCommitter committer, PlayerState playerState)
            : OfflineCommandHandler<SetCustomizeToWheelSlotCommand>(committer, playerState)
        {
            protected override bool Validate(SetCustomizeToWheelSlotCommand request, Player state)
            {
                var (_, id, type) = request;
                return Require.OrLog(
                    state.IsCustomizationUnlocked(type.ConvertToCustomizationType(), id),
                    $"Customization {type}, {id} is locked"
                );
            }

            protected override void Handle(SetCustomizeToWheelSlotCommand request, Player newState)
            {
                var wheel = newState.PlayerCustomization.WheelList;
                // The last empty entry is the fallback, or the first entry if none is empty.
                // wheel[0] is read before the search starts, so the list must hold at least one
                // entry.
                var free = wheel.LastOrDefault(EmptyHelper.IsEmpty, wheel[0]);
                // An entry already at this position wins over an empty one, so a slot is replaced
                // and not listed twice. With entries at 1, at 2 and one empty, SlotId 2 overwrites
                // the second entry and SlotId 5 fills the third.
                var entry = wheel.LastOrDefault(taken => !taken.IsEmpty() && taken.Position == request.SlotId, free);
                PlayerConverter.FillCustomizationWheelValue(entry, Choice(request));
            }

            protected override MSP.Request GetOfflineRequest(
                SetCustomizeToWheelSlotCommand request,
                Player state,
                out IMessage message
            )
            {
                message = new pexaDTO.ChangeCustomizationWheelRequest { WheelValue = Choice(request) };
                return MSP.Request.CHANGE_CUSTOMIZATION_WHEEL;
            }

            /// <summary>
            /// Both the state change and the request are built here, so they carry the same values.
            /// The type is cast by number, so the two enums have to keep equal values.
            /// </summary>
            static pexaDTO.CustomizationWheelValue Choice(SetCustomizeToWheelSlotCommand request) =>
                new()
                {
                    Position = request.SlotId,
                    Type = (pexaDTO.CustomizationWheelType)request.CustomizationType,
                    Id = request.CustomizationId,
                };
        }
    }

    public sealed record RemoveCustomizeWheelSlotCommand(int SlotId) : ICommand
    {
        public sealed class Handler(IOfflineModificationCommitter committer, PlayerState playerState)
            : OfflineCommandHandler<RemoveCustomizeWheelSlotCommand>(committer, playerState)
        {
            protected override bool Validate(RemoveCustomizeWheelSlotCommand request, Player state) => true;

            protected override void Handle(RemoveCustomizeWheelSlotCommand request, Player newState)
            {
                // Entries are cleared in place and stay in the list. If no entry has the position,
                // nothing changes.
                foreach (
                    var entry in newState.PlayerCustomization.WheelList.Where(entry => entry.Position == request.SlotId)
                )
                    PlayerConverter.FillEmptyCustomizationWheelValue(entry);
            }

            protected override MSP.Request GetOfflineRequest(
                RemoveCustomizeWheelSlotCommand request,
                Player state,
                out IMessage message
            )
            {
                message = new Int32Value { Value = request.SlotId };
                return MSP.Request.REMOVE_CUSTOMIZATION_WHEEL;
            }
        }
    }
}
