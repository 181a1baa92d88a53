/*
 * Numbers the content packs from 0; ContentPackTypeLength must match their count.
 */
namespace Pexa.Generated;

public enum ContentPackType
{
    Default,
    Japan,
    City,
    Stadium,
    NASA,
}

public static class EnumUtility
{
    public const int ContentPackTypeLength = 5;
}

public interface IAuthoringEnum;
