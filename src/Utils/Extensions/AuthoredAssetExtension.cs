using Engine.Entities;

namespace Pexa.Utils.Extensions;

/// <summary>Numbers by which tools tell authored assets apart. The game has none: there, assets are known by
/// name.</summary>
public static class AuthoredAssetExtension
{
    public static int HashCodeFromGUID(object so) => throw OnlyInTools();

    public static Hash128 Hash128FromGUID(object so) => throw OnlyInTools();

    static InvalidOperationException OnlyInTools() => new("Don't use this API in runtime");
}
