/*
 * Gets the social networks to show at a placement from the script rules, then completes their
 * addresses with the server settings.
 */
using Pexa.Meta.Configs;
using Pexa.Meta.Models.Social;

namespace Pexa.Meta.Operations;

public static partial class SocialQuery
{
    [JsArgument]
    public readonly record struct SocialNetworksRequestParameters(string region, int placement);

    public sealed record GetSocialNetworksSettings(SocialPlacement Placement) : IQuery<SocialNetworkViewModel[]>
    {
        public sealed class Handler(IServerSettingsProvider server)
            : JsQueryHandler<GetSocialNetworksSettings, SocialNetworkViewModel[]>
        {
            protected override string GetJsFuncName => "getSocialNetworksSettings";

            protected override IJsConverter<SocialNetworkViewModel[]> GetConverter(JsConverters converters) =>
                converters.SocialArrayConverter;

            /// <summary>
            /// The country code comes from the player's state, and the placement is sent as its
            /// number, because the parameter is an int.
            /// </summary>
            protected override object GetJsArgs(GetSocialNetworksSettings request) =>
                new SocialNetworksRequestParameters(State.State.GetCountryCode(), (int)request.Placement);

            /// <summary>
            /// Runs after conversion. Each entry is copied with its resolved address, and order and
            /// count stay the same.
            /// </summary>
            protected override SocialNetworkViewModel[] HandleResult(SocialNetworkViewModel[] result) =>
                [.. result.Select(page => page with { Url = server.Settings.Resolve(page.Url) })];
        }
    }
}
