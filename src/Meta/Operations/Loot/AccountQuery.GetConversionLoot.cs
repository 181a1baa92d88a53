/*
 * Lets a rule script decide what a player really receives for some loot. GiveLoot runs this query
 * first and then queues and adds only the converted loot.
 */
using Pexa.Meta.Models.Loot;

namespace Pexa.Meta.Operations;

public static partial class AccountQuery
{
    /// <summary>Converts loot for this player: what they can't use is replaced by something that they can.</summary>
    public sealed record GetConversionLoot(pexaDTO.Loot Loot, Player PlayerState, AssetsChangeReason AssetsChangeReason)
        : IQuery<ConvertedLootResult>
    {
        public sealed class Handler : JsQueryHandler<GetConversionLoot, ConvertedLootResult>
        {
            protected override string GetJsFuncName => "getConversionLoot";

            protected override IJsConverter<ConvertedLootResult> GetConverter(JsConverters converters) =>
                converters.JsLootConverter;

            /// <summary>
            /// The progress is taken from the player in the request and not from the current state,
            /// so changes already made to an unpublished clone count. The reason is sent as its
            /// number.
            /// </summary>
            protected override object GetJsArgs(GetConversionLoot request) =>
                new ConvertedLootSettings(
                    request.Loot,
                    GetJsPlayerProgress(request.PlayerState),
                    (int)request.AssetsChangeReason
                );
        }
    }
}
