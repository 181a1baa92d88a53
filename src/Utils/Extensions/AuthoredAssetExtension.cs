using Engine.Entities;

namespace Pexa.Utils.Extensions;

/// <summary>Ids of authored assets in editing tools. The game identifies assets by name, so these methods
/// throw.</summary>
public static class AuthoredAssetExtension
{
    public static int HashCodeFromGUID(object so) => throw OnlyInTools();

    public static Hash128 Hash128FromGUID(object so) => throw OnlyInTools();

    static InvalidOperationException OnlyInTools() => new("Don't use this API in runtime");
}
