using Pexa.Meta.Models.Loot;

namespace Pexa.Meta.Operations;

public static partial class AccountQuery
{
    /// <summary>What a loot becomes for this player: what he cannot use is changed into something that he
    /// can.</summary>
    public sealed record GetConversionLoot(pexaDTO.Loot Loot, Player PlayerState, AssetsChangeReason AssetsChangeReason)
        : IQuery<ConvertedLootResult>
    {
        public sealed class Handler : JsQueryHandler<GetConversionLoot, ConvertedLootResult>
        {
            protected override string GetJsFuncName => "getConversionLoot";

            protected override IJsConverter<ConvertedLootResult> GetConverter(JsConverters converters) =>
                converters.JsLootConverter;

            protected override object GetJsArgs(GetConversionLoot request) =>
                new ConvertedLootSettings(
                    request.Loot,
                    GetJsPlayerProgress(request.PlayerState),
                    (int)request.AssetsChangeReason
                );
        }
    }
}
