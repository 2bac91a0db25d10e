@echo off
rem Starts the game. Options go to it: play --help
dotnet --list-sdks 2>nul | findstr /r "^[1-9][0-9][0-9]*\." >nul || goto missing
if not exist "%~dp0out\Game" echo Building Tovrin. The first time takes a minute.
dotnet publish "%~dp0src\Game" -c Release -o "%~dp0out\Game" -v quiet -nologo -clp:ErrorsOnly || goto broken
dotnet "%~dp0out\Game\Tovrin.dll" %*
exit /b %errorlevel%

:missing
echo Tovrin needs the .NET SDK 10 or newer: get it from https://dotnet.microsoft.com/download, then start this again.
exit /b 1

:broken
echo Tovrin could not be built: the lines above say why.
exit /b 1
