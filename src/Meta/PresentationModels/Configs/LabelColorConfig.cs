/*
 * Groups two label colours in a record compared by value.
 */
namespace Pexa.Meta.PresentationModels;

public sealed record LabelColorConfig(Color DefaultBrown, Color DefaultRed);
