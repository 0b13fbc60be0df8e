namespace Tilewake.Ui.Screens;

/// <summary>Opens the store where these packs lie.</summary>
public readonly record struct SignalOpenStoreWindowWithSettings(EStoreCategory Category);
