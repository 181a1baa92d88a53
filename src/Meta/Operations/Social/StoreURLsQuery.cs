using Kestro.Libs.Platform;
using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;

namespace Pexa.Meta.Operations;

public static partial class StoreURLsQuery
{
    /// <summary>Returns the address of the game in the store of this platform; empty if there is none.</summary>
    public sealed record GetURL : IQuery<string>
    {
        public sealed class Handler(IAppSettings<StoreURLs> links) : QueryHandler<GetURL, string>
        {
            public override string Handle(GetURL request) =>
                links.Settings.TryGetValue(PlatformExt.GetPlatformName(), out var url) ? url : "";
        }
    }
}
